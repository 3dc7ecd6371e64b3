-- Counts are told from goods that came meanwhile, and terminals' counts that have become stock from those that wait.
ALTER TABLE historico_inv ADD COLUMN IF NOT EXISTS hist_entrega tinyint NOT NULL DEFAULT 0;
ALTER TABLE stp_stock_pda ADD COLUMN IF NOT EXISTS stp_guardado tinyint NOT NULL DEFAULT 0;
