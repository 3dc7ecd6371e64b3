UPDATE multileng SET multil_desc = '&Assign warehouses' WHERE multil_codigo = 11659 AND idi_pk = 2 AND multil_desc = '&New warehouses';
