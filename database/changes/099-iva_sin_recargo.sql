-- What nobody has typed is 0: the surcharge of a VAT type took the price of its families with it.
UPDATE tipo_iva SET iva_valor = ifnull(iva_valor, 0), iva_recargo = ifnull(iva_recargo, 0) WHERE iva_valor IS NULL OR iva_recargo IS NULL;
UPDATE fam_articulo SET famart_iva = ifnull(famart_iva, 0), famart_recargo = ifnull(famart_recargo, 0)
 WHERE famart_iva IS NULL OR famart_recargo IS NULL;
