-- Payments to suppliers that left the drawer are known by the expense that was booked for them.
ALTER TABLE vf_vencimiento ADD COLUMN IF NOT EXISTS vf_caja_sn tinyint DEFAULT 0 AFTER vf_sinc_conta;
UPDATE vf_vencimiento JOIN frp_factura_proveedor USING (frp_pk) JOIN proveedores USING (pro_pk) SET vf_caja_sn = 1
 WHERE vfe_pk = 2 AND EXISTS (SELECT * FROM ventas_cab WHERE tipov_pk = 5 AND venca_importe = -vf_pagado AND venca_obs = concat(pro_nombre, ' : ', frp_numero));
