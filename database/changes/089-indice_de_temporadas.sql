ALTER TABLE articulos ADD INDEX IF NOT EXISTS (tempo_pk);
