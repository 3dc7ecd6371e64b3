ALTER TABLE ventas_det ADD COLUMN IF NOT EXISTS vendet_pk2 int, ADD INDEX IF NOT EXISTS vendet_pk2 (vendet_pk2);
ALTER TABLE ventas_det_temp ADD COLUMN IF NOT EXISTS vendet_pk2 int;
-- What undid a reserved sale has its lines in the same order.
UPDATE ventas_det AS vuelta
 JOIN (SELECT vendet_pk, ven_pk, venca_alm, substring_index(substring_index(venca_obs, 'Origen:', -1), ',', 1) AS apartada,
        row_number() OVER (PARTITION BY ven_pk, venca_alm ORDER BY vendet_pk) AS n
       FROM ventas_cab JOIN ventas_det USING (ven_pk, venca_alm)
       WHERE tipov_pk = 3 AND venca_obs LIKE 'Cancelación V. Apartada.Origen:%') AS anulada USING (vendet_pk, ven_pk, venca_alm)
 JOIN (SELECT vendet_pk, ven_pk, venca_alm, row_number() OVER (PARTITION BY ven_pk, venca_alm ORDER BY vendet_pk) AS n
       FROM ventas_cab JOIN ventas_det USING (ven_pk, venca_alm)
       WHERE tipov_pk = 4 AND tdet_pk = 0) AS vendida
  ON vendida.ven_pk = anulada.apartada AND vendida.venca_alm = anulada.venca_alm AND vendida.n = anulada.n
 SET vuelta.vendet_pk2 = vendida.vendet_pk;
