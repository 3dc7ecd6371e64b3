-- An exchange that broke off had left its new prices without their mark.
UPDATE articulos SET art_modificado = 1, art_acceso = art_acceso WHERE art_modificado = 2;
