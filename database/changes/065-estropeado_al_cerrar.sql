ALTER TABLE cajas_cab ADD COLUMN IF NOT EXISTS cajac_rotura decimal(12,2) AFTER cajac_tarjeta,
 ADD COLUMN IF NOT EXISTS cajac_defectuoso decimal(12,2) AFTER cajac_rotura;
