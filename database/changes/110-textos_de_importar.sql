-- "1 artículos" is told as a number behind its name.
UPDATE multileng SET multil_desc = 'Artículos nuevos: %1. Artículos que cambian: %2.~n~n¿Desea continuar?'
 WHERE multil_codigo = 14400 AND idi_pk = 1
 AND multil_desc = 'Se van a crear %1 artículos y a cambiar %2.~n~n¿Desea continuar?';
UPDATE multileng SET multil_desc = 'New items: %1. Items that change: %2.~n~nDo you want to continue?'
 WHERE multil_codigo = 14400 AND idi_pk = 2
 AND multil_desc = '%1 items will be created and %2 changed.~n~nDo you want to continue?';
UPDATE multileng SET multil_desc = 'Artículos nuevos: %1. Artículos que cambian: %2. Códigos de barras que se dejan fuera, porque ya los tienen otros artículos: %3.~n~n¿Desea continuar?'
 WHERE multil_codigo = 15571 AND idi_pk = 1
 AND multil_desc = 'Se van a crear %1 artículos y a cambiar %2. Se dejan fuera %3 códigos de barras, porque ya los tienen otros artículos.~n~n¿Desea continuar?';
UPDATE multileng SET multil_desc = 'New items: %1. Items that change: %2. Barcodes left out, because other items have them: %3.~n~nDo you want to continue?'
 WHERE multil_codigo = 15571 AND idi_pk = 2
 AND multil_desc = '%1 items will be created and %2 changed. %3 barcodes are left out, because other items have them.~n~nDo you want to continue?';
