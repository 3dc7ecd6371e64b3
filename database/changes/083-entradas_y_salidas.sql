UPDATE multileng SET multil_desc = 'Money in' WHERE multil_codigo = 10676 AND idi_pk = 2 AND multil_desc = 'Cash in';
UPDATE multileng SET multil_desc = 'Money out' WHERE multil_codigo = 10681 AND idi_pk = 2 AND multil_desc = 'Cash out';
