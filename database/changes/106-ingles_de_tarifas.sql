UPDATE multileng SET multil_desc = 'PRICES' WHERE multil_codigo = 11460 AND idi_pk = 2 AND multil_desc = 'PRICE LISTS';
