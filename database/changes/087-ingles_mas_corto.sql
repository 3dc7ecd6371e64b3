UPDATE multileng SET multil_desc = 'Choose model'
 WHERE multil_codigo = 10599 AND idi_pk = 2 AND multil_desc = 'Choose the model';
UPDATE multileng SET multil_desc = 'Vouch. in'
 WHERE multil_codigo = 10711 AND idi_pk = 2 AND multil_desc = 'Vouchers in';
UPDATE multileng SET multil_desc = 'Vouch. out'
 WHERE multil_codigo = 10712 AND idi_pk = 2 AND multil_desc = 'Vouchers out';
