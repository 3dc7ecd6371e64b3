-- 7.5 % of a small amount is a rounded one: a parked sale knows the percentage, too.
ALTER TABLE ventas_temp ADD COLUMN IF NOT EXISTS vente_dto_porc decimal(5,2);
