ALTER TABLE articulos MODIFY art_dto decimal(12,6) DEFAULT 0;
ALTER TABLE ventas_det MODIFY vendet_dto decimal(12,6);
ALTER TABLE ventas_det_temp MODIFY ventemp_dto decimal(12,6) DEFAULT 0;
ALTER TABLE fra_det MODIFY fradet_dto decimal(12,6);
-- Of those whose reduced price was typed: it isn't what the rounded percentage makes of the full one.
UPDATE articulos SET art_dto = 100 - art_pvp2 * 100 / art_pvp, art_acceso = art_acceso
 WHERE art_pvp > 0 AND art_pvp2 <> round(art_pvp * (1 - art_dto / 100), 3) AND round(100 - art_pvp2 * 100 / art_pvp, 2) = art_dto;
