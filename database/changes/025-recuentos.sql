-- Terminals' counts that have become stock are told from those that wait.
ALTER TABLE stp_stock_pda ADD COLUMN IF NOT EXISTS stp_guardado tinyint NOT NULL DEFAULT 0;
