-- The kitchen hears of half portions, too, and a parked sale knows which article was written off for a line.
ALTER TABLE ventas_det_temp MODIFY talla_alm decimal(12,3), ADD COLUMN IF NOT EXISTS art_pk2 int;
