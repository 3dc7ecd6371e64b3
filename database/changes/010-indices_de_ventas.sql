ALTER TABLE ventas_cab DROP INDEX IF EXISTS venca_fecha, ADD INDEX venca_fecha (venca_fecha, venca_alm, tipov_pk, venca_importe);
ALTER TABLE ventas_det DROP INDEX IF EXISTS art_pk, ADD INDEX art_pk (art_pk, vendet_cant);
