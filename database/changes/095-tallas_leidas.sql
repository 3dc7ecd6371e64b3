ALTER TABLE tallas ADD COLUMN IF NOT EXISTS talla_leida datetime AFTER talla_vendido;
