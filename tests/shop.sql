-- The small shop that tests start from: `database/create test`. Prices are round without VAT, so that a test can say what it expects.
-- Passwords are the login names.

UPDATE usuarios SET usu_clave = '$argon2id$v=19$m=8,t=1,p=1$GMCC9UePe4t3nsIDpVOGgA$ICDK/JPJDAFn9a4ut7XapcqX+2rG6zF84kPNJ2bum8Q'
    WHERE usu_pk = 1;
INSERT INTO usuarios (usu_pk, usu_nombre, usu_ape1, usu_ape2, usu_dni, usu_login, usu_clave, car_pk, perf_pk, pais_pk, prov_pk) VALUES
    (2, 'ANA', 'RUIZ', 'MORA', '11111111H', 'ana',
     '$argon2id$v=19$m=8,t=1,p=1$fJ85bO9uhpMnRN2lBTJmTw$KKpovXH8irgGQNJTyLMgJ/J98MKdpanY8r9Ff7QdVG4', 2, 2, 1, 29);
INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (2, 1);

INSERT INTO clientes (cli_pk, cli_alm, cli_nombre, cli_ape1, cli_ape2, cli_cif, cli_recargo, pais_pk, prov_pk, forpa_pk, pag_term_pk) VALUES
    (2, 1, 'MARÍA',               'GARCÍA', 'LÓPEZ', '22222222J', 0, 1, 29, 1, 1),
    (3, 1, 'MERCERÍA LUNA, S.L.', '',       '',      'B11111119', 1, 1, 29, 4, 3);      -- pays the equivalence surcharge

INSERT INTO proveedores (pro_pk, pro_nombre, pro_cif, pais_pk, prov_pk, forpa_pk, pag_term_pk) VALUES
    (2, 'TEXTILES LEVANTE, S.A.', 'A22222228', 1, 46, 4, 2);

INSERT INTO fam_articulo (famart_pk, famart_desc, famart_iva, famart_recargo) VALUES (2, 'ROPA', 21, 5.2), (3, 'BAR', 10, 1.4);
INSERT INTO tipo_talla (tipta_pk, famart_pk, tipta_desc) VALUES (1, 2, 'S'), (2, 2, 'M');
INSERT INTO color (color_pk, color_desc, color_codigo) VALUES (2, 'BLANCO', '001'), (3, 'AZUL', '002');

INSERT INTO articulos (art_pk, art_ref, art_desc, famart_pk, art_precio, art_pvp, art_pvp2, art_preciomedio, art_margen, art_stock_actual,
    art_codbar, estart_pk) VALUES
    (1, '00001', 'CAMISETA',       2, 10, 12.1, 12.1, 5,   100, 12, '2000000000015', 1),   -- in sizes and colours
    (2, '00002', 'CINTURÓN',       2, 20, 24.2, 24.2, 8,   150,  5, '2000000000022', 1),
    (3, '00003', 'CAFÉ CON LECHE', 3,  1,  1.1,  1.1, 0.4, 150, 50, '2000000000039', 1),
    (4, '00004', 'GORRA',          2,  5, 6.05, 6.05, 2.5, 100,  1, '2000000000046', 2);   -- withdrawn
INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref, proa_precio, proa_stock) VALUES
    (1, 1, 2, 'CAM-10', 5, 12), (2, 2, 2, 'CIN-20', 8, 5), (3, 3, 1, 'CAFÉ', 0.4, 50), (4, 4, 2, 'GOR-5', 2.5, 1);
INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock) VALUES
    (1, 1, 1, 1, 2, 3), (2, 1, 1, 2, 2, 4), (3, 1, 1, 1, 3, 3), (4, 1, 1, 2, 3, 2);

-- The register is open, with 100 euros for change.
INSERT INTO cajas_cab (cajac_pk, cajac_alm, caja_pk, usu_pk, cajac_fecha, cajac_horaa, cajac_cambio) VALUES
    (1, 1, 1, 1, current_date, '00:00', 100);
INSERT INTO caja_det (cajad_pk, cajac_pk, cajac_alm, tipooc_pk, cajad_importe, cajad_fecha, cajad_hora) VALUES
    (1, 1, 1, 1, 100, current_date, '00:00');
