-- What a shop has received of the centre's orders travels with its next exchange: the prices, before an article that has none there comes
-- down, and this month's orders. What came earlier stays: the accountant may have booked those invoices by hand.
UPDATE articulos SET art_acceso = now()
 WHERE art_pvp IS NOT NULL AND art_pk IN (SELECT art_pk FROM pro_articulo JOIN pedidos_det USING (proa_pk)
                                          JOIN descriptores ON desc_pk = 48 AND desc_codigo = '1' AND desc_alm <> pecab_alm
                                          WHERE pedet_cant_real > 0);
UPDATE pedidos_cab JOIN descriptores ON desc_pk = 48 AND desc_codigo = '1' AND desc_alm <> pecab_alm SET pecab_acceso = now()
 WHERE pedet_fechaeen >= date_format(now(), '%Y-%m-01');
