ALTER TABLE tallas ADD COLUMN IF NOT EXISTS talla_vendido decimal(12,3) AFTER talla_activo_sn;
ALTER TABLE almacenes ADD COLUMN IF NOT EXISTS alm_perdidas_sn tinyint DEFAULT 0 AFTER alm_parc_actualiz,
    ADD COLUMN IF NOT EXISTS alm_encargados_sn tinyint DEFAULT 0 AFTER alm_perdidas_sn;
UPDATE multileng SET multil_desc = 'El almacén %1 se está sincronizando. Inténtelo más tarde.'
 WHERE multil_codigo = 11757 AND idi_pk = 1 AND multil_desc = 'Otro almacén se está sincronizando. Inténtelo más tarde.';
UPDATE multileng SET multil_desc = 'Warehouse %1 is synchronising. Try again later.'
 WHERE multil_codigo = 11757 AND idi_pk = 2 AND multil_desc = 'Another warehouse is synchronising. Try again later.';
