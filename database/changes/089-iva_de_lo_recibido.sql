-- What was received keeps its VAT rate when that of its family changes.
ALTER TABLE pedidos_det ADD COLUMN IF NOT EXISTS pedet_iva decimal(12,2);
