-- What shops have received of the centre's orders, and the prices of it, travel with their next exchange.
UPDATE pedidos_cab SET pecab_acceso = now()
 WHERE (pecab_pk, pecab_alm) IN (SELECT pecab_pk, pecab_alm FROM pedidos_det WHERE talla_alm <> pecab_alm AND pedet_cant_real <> 0);
UPDATE articulos SET art_acceso = now()
 WHERE art_pvp IS NOT NULL AND art_pk IN (SELECT art_pk FROM pro_articulo JOIN pedidos_det USING (proa_pk)
                                          WHERE talla_alm <> pecab_alm AND pedet_cant_real > 0);
