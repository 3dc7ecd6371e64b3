-- The counter takes codes of less than five characters for quantities. Where another article has the long reference the short one stays.
UPDATE articulos JOIN (SELECT min(art_pk) AS art_pk, lpad(trim(art_ref), 5, '0') AS larga FROM articulos
  WHERE char_length(trim(art_ref)) BETWEEN 1 AND 4 GROUP BY larga) AS corta ON corta.art_pk = articulos.art_pk
 LEFT JOIN articulos AS otro ON otro.art_ref = larga SET articulos.art_ref = larga WHERE otro.art_pk IS NULL;

UPDATE multileng SET multil_desc = 'El artículo %2 ya tiene el código %1. Al leerlo se venderá uno de los dos.~n~n¿Desea guardarlo de todos modos?'
 WHERE multil_codigo = 14608 AND idi_pk = 1
 AND multil_desc = 'El artículo %2 ya tiene el código de barras %1. Al leerlo se venderá uno de los dos.~n~n¿Desea guardarlo de todos modos?';
UPDATE multileng SET multil_desc = 'Item %2 has the code %1, too. Scanning it will sell one of the two.~n~nDo you want to save it anyway?'
 WHERE multil_codigo = 14608 AND idi_pk = 2
 AND multil_desc = 'Item %2 has barcode %1, too. Scanning it will sell one of the two.~n~nDo you want to save it anyway?';
