UPDATE multileng SET multil_desc = 'Total sales' WHERE multil_codigo = 10705 AND idi_pk = 2 AND multil_desc = 'Total sale';
-- Two buttons of a window had the same letter.
UPDATE multileng SET multil_desc = 'Ex&port' WHERE multil_codigo = 10972 AND idi_pk = 2 AND multil_desc = '&Export';
UPDATE multileng SET multil_desc = 'F4 - Cl&ear' WHERE multil_codigo = 11081 AND idi_pk = 2 AND multil_desc = 'F4 - C&lear';
