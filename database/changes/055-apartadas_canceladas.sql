-- Of the base of a reserved sale that was cancelled nothing is left: what undoes it had only taken off what was paid back.
UPDATE ventas_cab AS anulada JOIN ventas_cab AS apartada ON apartada.venca_alm = anulada.venca_alm
  AND apartada.ven_pk = substring_index(substring_index(anulada.venca_obs, 'Origen:', -1), ',', 1)
 SET anulada.venca_base = -apartada.venca_base
 WHERE anulada.tipov_pk = 3 AND anulada.venca_obs LIKE 'Cancelación V. Apartada.Origen:%';
