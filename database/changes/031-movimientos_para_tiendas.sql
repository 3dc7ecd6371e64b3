ALTER TABLE historico_inv ADD COLUMN IF NOT EXISTS hist_mov_sn tinyint NOT NULL DEFAULT 0 AFTER talla_alm;
