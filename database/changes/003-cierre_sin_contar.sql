ALTER TABLE caja_det MODIFY cajad_importe decimal(12,2);
