ALTER TABLE ventas_reabiertas ADD COLUMN IF NOT EXISTS reab_hora datetime NOT NULL DEFAULT current_timestamp;
