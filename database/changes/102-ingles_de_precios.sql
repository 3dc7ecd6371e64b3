UPDATE multileng SET multil_desc = 'The prefix in the settings leaves no room for the number of this item.'
 WHERE multil_codigo = 15631 AND idi_pk = 2 AND multil_desc = 'The prefix in the settings leaves no room for the number of this article.';
UPDATE multileng SET multil_desc = 'Delete price'
 WHERE multil_codigo = 11462 AND idi_pk = 2 AND multil_desc = 'Delete price list';
UPDATE multileng SET multil_desc = 'New items are created at the centre'
 WHERE multil_codigo = 12213 AND idi_pk = 2 AND multil_desc = 'New items are created at the central warehouse';
UPDATE multileng SET multil_desc = 'PRICES' WHERE multil_codigo = 11460 AND idi_pk = 2 AND multil_desc = 'PRICE LISTS';
