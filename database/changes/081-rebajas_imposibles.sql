-- Discounts that the next changes have no room for: older programs took a scanned code for a reduced price. What was sold keeps its price.
UPDATE articulos SET art_dto = 0, art_pvp2 = art_pvp, art_acceso = art_acceso WHERE abs(art_dto) >= 1000000;
UPDATE ventas_det SET vendet_imp_unit = vendet_unidad * (1 + ifnull(vendet_iva, 0) / 100), vendet_dto = 0, vendet_acceso = vendet_acceso
 WHERE abs(vendet_dto) >= 1000000;
UPDATE ventas_det_temp SET ventemp_importe = ventemp_importe * (1 - ventemp_dto / 100), ventemp_dto = 0 WHERE abs(ventemp_dto) >= 1000000;
UPDATE fra_det SET fradet_dto = 0, fradet_acceso = fradet_acceso WHERE abs(fradet_dto) >= 1000000;
