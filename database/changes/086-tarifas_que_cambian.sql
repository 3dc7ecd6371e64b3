ALTER TABLE tarifas ADD INDEX IF NOT EXISTS tari_acceso (tari_acceso);
