UPDATE multileng SET multil_desc = 'Name' WHERE multil_codigo = 10738 AND idi_pk = 2 AND multil_desc = 'User name';
UPDATE multileng SET multil_desc = 'MORE' WHERE multil_codigo = 11478 AND idi_pk = 2 AND multil_desc = 'SPECIALS';
UPDATE multileng SET multil_desc = 'M O R E' WHERE multil_codigo = 11631 AND idi_pk = 2 AND multil_desc = 'S P E C I A L   O P E R A T I O N S';
