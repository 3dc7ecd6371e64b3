ALTER TABLE ventas_det DROP INDEX IF EXISTS art_pk, ADD INDEX art_pk (art_pk, venca_alm, ven_pk2, vendet_cant, vendet_importe),
 ADD INDEX IF NOT EXISTS art_pk2 (art_pk2);
ALTER TABLE pedidos_det DROP INDEX IF EXISTS proa_pk, ADD INDEX proa_pk (proa_pk, estped_pk, pedet_cant_real);
