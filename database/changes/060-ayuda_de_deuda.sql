UPDATE multileng SET multil_desc = 'Ctrl + F1 - Deuda cliente' WHERE multil_codigo = 11029 AND idi_pk = 1 AND multil_desc LIKE '%Alba%';
UPDATE multileng SET multil_desc = 'Ctrl + F1 - Customer debt' WHERE multil_codigo = 11029 AND idi_pk = 2 AND multil_desc LIKE '%notes';
