ALTER TABLE ventas_det_temp ADD COLUMN IF NOT EXISTS cod_pk int;
