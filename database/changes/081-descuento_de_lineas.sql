ALTER TABLE ventas_cab ADD COLUMN IF NOT EXISTS venca_dto_lineas tinyint AFTER venca_dto;
