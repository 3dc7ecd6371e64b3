-- That button stores the sale.
UPDATE multileng SET multil_desc = 'ESC  SIN DOCUMENTO'
 WHERE multil_codigo = 11003 AND idi_pk = 1
 AND multil_desc = 'ESC  NO HACER NADA';
UPDATE multileng SET multil_desc = 'ESC  NO DOCUMENT'
 WHERE multil_codigo = 11003 AND idi_pk = 2
 AND multil_desc = 'ESC  DO NOTHING';
-- The new invoice can be printed at once.
UPDATE multileng SET multil_desc = 'Una rectificativa quita esta venta de la factura %1.~nSu nueva factura es la %2.~n~n¿Desea imprimirla?'
 WHERE multil_codigo = 14028 AND idi_pk = 1
 AND multil_desc = 'Una rectificativa quita esta venta de la factura %1.~nSu nueva factura es la %2.';
UPDATE multileng SET multil_desc = 'A credit note takes this sale off invoice %1.~nIts new invoice is %2.~n~nDo you want to print it?'
 WHERE multil_codigo = 14028 AND idi_pk = 2
 AND multil_desc = 'A credit note takes this sale off invoice %1.~nIts new invoice is %2.';
-- Also asked where no books have the sale yet.
UPDATE multileng SET multil_desc = 'Alguna de estas ventas es de otra empresa, y le toca a ella facturarla. ¿Facturar de todos modos?'
 WHERE multil_codigo = 15818 AND idi_pk = 1
 AND multil_desc = 'Alguna de estas ventas ya está en la contabilidad de otra empresa, y le toca a ella facturarla. ¿Facturar de todos modos?';
UPDATE multileng SET multil_desc = 'One of these sales belongs to another company, which should invoice it. Invoice anyway?'
 WHERE multil_codigo = 15818 AND idi_pk = 2
 AND multil_desc = 'One of these sales is already in the books of another company, which should invoice it. Invoice anyway?';
