UPDATE multileng SET multil_desc = 'Permitir aceptar vales. Días de validez' WHERE multil_codigo = 10842 AND idi_pk = 1 AND multil_desc = 'Permitir aceptar vales.';
UPDATE multileng SET multil_desc = 'Accept vouchers. Days of validity' WHERE multil_codigo = 10842 AND idi_pk = 2 AND multil_desc = 'Accept vouchers.';
