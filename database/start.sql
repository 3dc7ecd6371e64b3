-- The rows that every shop starts with. Texts may be changed by the shop, except where a note says that the program compares them.

-- ---- Code tables ------------------------------------------------------------------------------------------------------------------------

-- Windows show the kinds and states of sales, orders, invoices and due dates in the language of the user: texts 12401 to 12452. Kinds of
-- sale, register lines and documents that a shop calls something else keep its name; the layouts dddw_tipoventa, dddw_tipooperacaja and
-- dddw_estadofactura know those below.

INSERT INTO tipo_venta (tipov_pk, tipov_desc) VALUES
    (1, 'VENTA'), (2, 'A CUENTA'), (3, 'DEVOLUCIÓN'), (4, 'APARTADO'), (5, 'MOVIMIENTO DE CAJA');

-- Kind of sale + 2, with three of its own. Lists compare the texts APERTURA and CIERRE.
INSERT INTO tipo_operacaja (tipooc_pk, tipooc_desc) VALUES
    (1, 'APERTURA'), (2, 'CIERRE'), (3, 'VENTA'), (4, 'A CUENTA'), (5, 'DEVOLUCIÓN'), (6, 'APARTADO'), (7, 'MOVIMIENTO DE CAJA'),
    (8, 'CIERRE PARCIAL');

INSERT INTO estado_articulo (estart_pk, estart_desc) VALUES (1, 'ALTA'), (2, 'BAJA');

-- An order that can still be sent is known by the text NO EMITIDO.
INSERT INTO estado_pedido (estped_pk, estped_desc) VALUES
    ( 1, 'NO EMITIDO'),             -- made by hand, not sent; the only state in which an order may be changed
    ( 2, 'EMITIDO'),                -- sent to the supplier
    ( 3, 'RECIBIDO'),
    ( 4, 'RECIBIDO EN PARTE'),
    ( 5, 'ANULADO'),                -- withdrawn, or nothing came
    ( 6, 'LÍNEA NEGATIVA'),         -- read by a hand-held terminal with a negative quantity
    ( 7, 'NO EMITIDO'),             -- made by the stock minimum, not sent
    ( 8, 'EMITIDO Y SUBIDO'),       -- sent, and known to the central database
    ( 9, 'EMITIDO A CENTRAL'),      -- the same order as the central database holds it
    (10, 'TRASPASO ENVIADO'),       -- transfer under way
    (11, 'RECIBIDO DE CENTRAL'),    -- came from the central warehouse, to be checked in
    (12, 'ENTREGADO'),              -- handed over to the other warehouse
    (13, 'TRASPASO PENDIENTE');     -- transfer saved, not sent

INSERT INTO estado_factura (estfra_pk, estfra_desc) VALUES (1, 'PENDIENTE'), (2, 'COBRADA EN PARTE'), (3, 'COBRADA');

INSERT INTO vfe_estado (vfe_pk, vfe_desc) VALUES (1, 'PENDIENTE'), (2, 'PAGADO');

-- ---- Payment and VAT --------------------------------------------------------------------------------------------------------------------

-- The supplier form asks for a bank account when the method is 3.
INSERT INTO forma_pago (forpa_pk, forpa_desc) VALUES (1, 'EFECTIVO'), (2, 'TARJETA'), (3, 'DOMICILIACIÓN BANCARIA'), (4, 'TRANSFERENCIA');

INSERT INTO pag_terminos (pag_term_pk, pag_term_cod, pag_term_desc, pag_term_plazos) VALUES
    (1, 'CONT',  'CONTADO',       1),
    (2, '30D',   '30 DÍAS',       1),
    (3, '30-60', '30 Y 60 DÍAS',  2);

INSERT INTO pag_condiciones (pag_cond_pk, pag_term_pk, pag_cond_cod, pag_cond_nplazo, pag_cond_tvenc, pag_cond_venca, pag_cond_valor) VALUES
    (1, 1, 'CONT', 1, 2,  0, 100),
    (2, 2, '30D',  1, 2, 30, 100),
    (3, 3, '30',   1, 2, 30,  50),
    (4, 3, '60',   2, 2, 60,  50);

-- Mainland Spain and the Balearic Islands.
INSERT INTO tipo_iva (iva_pk, iva_desc, iva_valor, iva_recargo, iva_cuenta, iva_cuenta_sop, iva_cuenta_rec, iva_cuenta_rep) VALUES
    (1, 'GENERAL',       21, 5.2, '4770021', '4720021', '4770052', '4770021'),
    (2, 'REDUCIDO',      10, 1.4, '4770010', '4720010', '4770014', '4770010'),
    (3, 'SUPERREDUCIDO',  4, 0.5, '4770004', '4720004', '4770005', '4770004'),
    (4, 'EXENTO',         0, 0,   '4770000', '4720000', '4770000', '4770000');

INSERT INTO bancos (banco_pk, banco_desc, banco_cta, banco_comi) VALUES (1, 'BANCO', '00000000000000000000', 0);

-- ---- Articles ---------------------------------------------------------------------------------------------------------------------------

-- Articles without a family get 1; 9 takes in written-off goods.
INSERT INTO fam_articulo (famart_pk, famart_desc, famart_iva, famart_recargo, famart_visible) VALUES
    (1, 'GENERAL',                 21, 5.2, 1),
    (9, 'ARTÍCULOS DADOS DE BAJA', 21, 5.2, 0);

INSERT INTO color (color_pk, color_desc, color_codigo) VALUES (1, 'SIN COLOR', '');

-- ---- Company, warehouse, register -------------------------------------------------------------------------------------------------------

-- The texts around document numbers are empty, not null: null would make every number null.
INSERT INTO empresa (emp_pk, emp_desc, emp_cif, emp_fact_pre, emp_fact_suf, emp_abo_pre, emp_abo_suf,
                     emp_cc_caja, emp_cc_ventas, emp_cc_gastos, emp_cc_devol, emp_cc_compra, emp_cc_vale, emp_cc_dcto) VALUES
    (1, 'MI TIENDA', '', 'F', '', 'R', '', '5700000', '7000000', '6290000', '7080000', '6000000', '4380000', '7060000');

-- A single shop is its own central warehouse; no window can set that later.
INSERT INTO almacenes (alm_pk, alm_nombre, alm_central_sn) VALUES (1, 'TIENDA', 1);
INSERT INTO emp_alm (emp_pk, alm_pk) VALUES (1, 1);
INSERT INTO cajas (caja_pk, caja_desc, caja_alm) VALUES (1, 'CAJA', 1);

-- ---- Customers and suppliers ------------------------------------------------------------------------------------------------------------

-- Every user gets a customer record of type 3.
INSERT INTO tipo_cliente (tcli_pk, tcli_desc) VALUES (1, 'GENERAL'), (3, 'EMPLEADO');

-- The walk-in customer.
INSERT INTO clientes (cli_pk, cli_alm, cli_nombre, cli_ape1, cli_ape2, cli_dir, cli_poblacion, cli_telefono, cli_fax, cli_mail,
                      cli_sexo, cli_cif, pais_pk, prov_pk, cli_obs) VALUES
    (1, 1, 'CLIENTE TPV', '', '', '', '', '', '', '', '1', '', 1, 1, '');

-- The supplier of articles that have no other.
INSERT INTO proveedores (pro_pk, pro_nombre, pro_cif, pais_pk, prov_pk, forpa_pk, pag_term_pk) VALUES
    (1, 'PROVEEDOR GENERAL', '', 1, 1, 1, 1);

-- Columns in the supplier's files: 1 reference, 3 quantity, 4 purchase price, 2 description.
INSERT INTO equivalencias (equi_pk, pro_pk, equi_campo, equi_equi) VALUES
    (1, 1, '1', '1'), (2, 1, '2', '3'), (3, 1, '3', '4'), (4, 1, '4', '2');

-- ---- Users and permissions --------------------------------------------------------------------------------------------------------------

INSERT INTO cargo (car_pk, car_desc) VALUES (1, 'ENCARGADO'), (2, 'DEPENDIENTE');

INSERT INTO perfiles (perf_pk, perf_desc) VALUES (1, 'SUPER'), (2, 'VENDEDOR');

-- @clave is the salted hash of a random password, set when the shop is created. Without one nobody can log in.
INSERT INTO usuarios (usu_pk, usu_nombre, usu_login, usu_clave, car_pk, perf_pk, pais_pk, prov_pk) VALUES
    (1, 'ADMINISTRADOR', 'admin', @clave, 1, 1, 1, 1);
INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 1);

-- permissions.tsv is there already. SUPER may do everything, VENDEDOR what a shop assistant needs.
INSERT INTO perm_perf (pp_pk, per_pk, perf_pk)
SELECT row_number() OVER (ORDER BY perf_pk, per_pk), per_pk, perf_pk
FROM permisos, perfiles
WHERE perf_pk = 1 OR per_pk IN (10, 20, 50, 60, 70, 80, 110, 120, 130, 150, 170, 190, 420, 430);

-- ---- Languages and places ---------------------------------------------------------------------------------------------------------------

INSERT INTO idi_idioma (idi_pk, idi_desc, idi_cod, idi_imagen) VALUES
    (1, 'Español', 'ES', 'recursos\\idioma_es.gif'), (2, 'English', 'EN', 'recursos\\idioma_en.gif');

-- The official codes, which are also the first two digits of the postcodes.
INSERT INTO provincia (prov_pk, pais_pk, prov_desc) VALUES
    (1, 1, 'ÁLAVA'), (2, 1, 'ALBACETE'), (3, 1, 'ALICANTE'), (4, 1, 'ALMERÍA'), (5, 1, 'ÁVILA'), (6, 1, 'BADAJOZ'),
    (7, 1, 'ILLES BALEARS'), (8, 1, 'BARCELONA'), (9, 1, 'BURGOS'), (10, 1, 'CÁCERES'), (11, 1, 'CÁDIZ'), (12, 1, 'CASTELLÓN'),
    (13, 1, 'CIUDAD REAL'), (14, 1, 'CÓRDOBA'), (15, 1, 'A CORUÑA'), (16, 1, 'CUENCA'), (17, 1, 'GIRONA'), (18, 1, 'GRANADA'),
    (19, 1, 'GUADALAJARA'), (20, 1, 'GIPUZKOA'), (21, 1, 'HUELVA'), (22, 1, 'HUESCA'), (23, 1, 'JAÉN'), (24, 1, 'LEÓN'),
    (25, 1, 'LLEIDA'), (26, 1, 'LA RIOJA'), (27, 1, 'LUGO'), (28, 1, 'MADRID'), (29, 1, 'MÁLAGA'), (30, 1, 'MURCIA'), (31, 1, 'NAVARRA'),
    (32, 1, 'OURENSE'), (33, 1, 'ASTURIAS'), (34, 1, 'PALENCIA'), (35, 1, 'LAS PALMAS'), (36, 1, 'PONTEVEDRA'), (37, 1, 'SALAMANCA'),
    (38, 1, 'SANTA CRUZ DE TENERIFE'), (39, 1, 'CANTABRIA'), (40, 1, 'SEGOVIA'), (41, 1, 'SEVILLA'), (42, 1, 'SORIA'),
    (43, 1, 'TARRAGONA'), (44, 1, 'TERUEL'), (45, 1, 'TOLEDO'), (46, 1, 'VALENCIA'), (47, 1, 'VALLADOLID'), (48, 1, 'BIZKAIA'),
    (49, 1, 'ZAMORA'), (50, 1, 'ZARAGOZA'), (51, 1, 'CEUTA'), (52, 1, 'MELILLA');

-- Spain is 1: its postcodes begin with the number of their province.
INSERT INTO pais (pais_pk, pais_cod, pais_desc) VALUES
    (1, 'ES', 'ESPAÑA'),
    (2, 'AF', 'AFGANISTÁN'), (3, 'AL', 'ALBANIA'), (4, 'DE', 'ALEMANIA'), (5, 'AD', 'ANDORRA'), (6, 'AO', 'ANGOLA'), (7, 'AI', 'ANGUILA'),
    (8, 'AQ', 'ANTÁRTIDA'), (9, 'AG', 'ANTIGUA Y BARBUDA'), (10, 'SA', 'ARABIA SAUDÍ'), (11, 'DZ', 'ARGELIA'), (12, 'AR', 'ARGENTINA'),
    (13, 'AM', 'ARMENIA'), (14, 'AW', 'ARUBA'), (15, 'AU', 'AUSTRALIA'), (16, 'AT', 'AUSTRIA'), (17, 'AZ', 'AZERBAIYÁN'),
    (18, 'BS', 'BAHAMAS'), (19, 'BD', 'BANGLADÉS'), (20, 'BB', 'BARBADOS'), (21, 'BH', 'BARÉIN'), (22, 'BE', 'BÉLGICA'),
    (23, 'BZ', 'BELICE'), (24, 'BJ', 'BENÍN'), (25, 'BM', 'BERMUDAS'), (26, 'BY', 'BIELORRUSIA'), (27, 'BO', 'BOLIVIA'),
    (28, 'BA', 'BOSNIA Y HERZEGOVINA'), (29, 'BW', 'BOTSUANA'), (30, 'BR', 'BRASIL'), (31, 'BN', 'BRUNÉI'), (32, 'BG', 'BULGARIA'),
    (33, 'BF', 'BURKINA FASO'), (34, 'BI', 'BURUNDI'), (35, 'BT', 'BUTÁN'), (36, 'CV', 'CABO VERDE'), (37, 'KH', 'CAMBOYA'),
    (38, 'CM', 'CAMERÚN'), (39, 'CA', 'CANADÁ'), (40, 'BQ', 'CARIBE NEERLANDÉS'), (41, 'QA', 'CATAR'), (42, 'TD', 'CHAD'),
    (43, 'CZ', 'CHEQUIA'), (44, 'CL', 'CHILE'), (45, 'CN', 'CHINA'), (46, 'CY', 'CHIPRE'), (47, 'VA', 'CIUDAD DEL VATICANO'),
    (48, 'CO', 'COLOMBIA'), (49, 'KM', 'COMORAS'), (50, 'KP', 'COREA DEL NORTE'), (51, 'KR', 'COREA DEL SUR'),
    (52, 'CI', 'COSTA DE MARFIL'), (53, 'CR', 'COSTA RICA'), (54, 'HR', 'CROACIA'), (55, 'CU', 'CUBA'), (56, 'CW', 'CURAZAO'),
    (57, 'DK', 'DINAMARCA'), (58, 'DM', 'DOMINICA'), (59, 'EC', 'ECUADOR'), (60, 'EG', 'EGIPTO'), (61, 'SV', 'EL SALVADOR'),
    (62, 'AE', 'EMIRATOS ÁRABES UNIDOS'), (63, 'ER', 'ERITREA'), (64, 'SK', 'ESLOVAQUIA'), (65, 'SI', 'ESLOVENIA'),
    (66, 'US', 'ESTADOS UNIDOS'), (67, 'EE', 'ESTONIA'), (68, 'SZ', 'ESUATINI'), (69, 'ET', 'ETIOPÍA'), (70, 'PH', 'FILIPINAS'),
    (71, 'FI', 'FINLANDIA'), (72, 'FJ', 'FIYI'), (73, 'FR', 'FRANCIA'), (74, 'GA', 'GABÓN'), (75, 'GM', 'GAMBIA'), (76, 'GE', 'GEORGIA'),
    (77, 'GS', 'GEORGIA DEL SUR Y SANDWICH DEL SUR'), (78, 'GH', 'GHANA'), (79, 'GI', 'GIBRALTAR'), (80, 'GD', 'GRANADA'),
    (81, 'GR', 'GRECIA'), (82, 'GL', 'GROENLANDIA'), (83, 'GP', 'GUADALUPE'), (84, 'GU', 'GUAM'), (85, 'GT', 'GUATEMALA'),
    (86, 'GF', 'GUAYANA FRANCESA'), (87, 'GG', 'GUERNSEY'), (88, 'GN', 'GUINEA'), (89, 'GQ', 'GUINEA ECUATORIAL'),
    (90, 'GW', 'GUINEA-BISÁU'), (91, 'GY', 'GUYANA'), (92, 'HT', 'HAITÍ'), (93, 'HN', 'HONDURAS'), (94, 'HK', 'HONG KONG'),
    (95, 'HU', 'HUNGRÍA'), (96, 'IN', 'INDIA'), (97, 'ID', 'INDONESIA'), (98, 'IQ', 'IRAK'), (99, 'IR', 'IRÁN'), (100, 'IE', 'IRLANDA'),
    (101, 'BV', 'ISLA BOUVET'), (102, 'IM', 'ISLA DE MAN'), (103, 'CX', 'ISLA DE NAVIDAD'), (104, 'NF', 'ISLA NORFOLK'),
    (105, 'IS', 'ISLANDIA'), (106, 'AX', 'ISLAS ÅLAND'), (107, 'KY', 'ISLAS CAIMÁN'), (108, 'CC', 'ISLAS COCOS'),
    (109, 'CK', 'ISLAS COOK'), (110, 'FO', 'ISLAS FEROE'), (111, 'HM', 'ISLAS HEARD Y MCDONALD'), (112, 'FK', 'ISLAS MALVINAS'),
    (113, 'MP', 'ISLAS MARIANAS DEL NORTE'), (114, 'MH', 'ISLAS MARSHALL'), (115, 'UM', 'ISLAS MENORES DE ESTADOS UNIDOS'),
    (116, 'PN', 'ISLAS PITCAIRN'), (117, 'SB', 'ISLAS SALOMÓN'), (118, 'TC', 'ISLAS TURCAS Y CAICOS'),
    (119, 'VI', 'ISLAS VÍRGENES AMERICANAS'), (120, 'VG', 'ISLAS VÍRGENES BRITÁNICAS'), (121, 'IL', 'ISRAEL'), (122, 'IT', 'ITALIA'),
    (123, 'JM', 'JAMAICA'), (124, 'JP', 'JAPÓN'), (125, 'JE', 'JERSEY'), (126, 'JO', 'JORDANIA'), (127, 'KZ', 'KAZAJISTÁN'),
    (128, 'KE', 'KENIA'), (129, 'KG', 'KIRGUISTÁN'), (130, 'KI', 'KIRIBATI'), (131, 'KW', 'KUWAIT'), (132, 'LA', 'LAOS'),
    (133, 'LS', 'LESOTO'), (134, 'LV', 'LETONIA'), (135, 'LB', 'LÍBANO'), (136, 'LR', 'LIBERIA'), (137, 'LY', 'LIBIA'),
    (138, 'LI', 'LIECHTENSTEIN'), (139, 'LT', 'LITUANIA'), (140, 'LU', 'LUXEMBURGO'), (141, 'MO', 'MACAO'),
    (142, 'MK', 'MACEDONIA DEL NORTE'), (143, 'MG', 'MADAGASCAR'), (144, 'MY', 'MALASIA'), (145, 'MW', 'MALAUI'), (146, 'MV', 'MALDIVAS'),
    (147, 'ML', 'MALÍ'), (148, 'MT', 'MALTA'), (149, 'MA', 'MARRUECOS'), (150, 'MQ', 'MARTINICA'), (151, 'MU', 'MAURICIO'),
    (152, 'MR', 'MAURITANIA'), (153, 'YT', 'MAYOTTE'), (154, 'MX', 'MÉXICO'), (155, 'FM', 'MICRONESIA'), (156, 'MD', 'MOLDAVIA'),
    (157, 'MC', 'MÓNACO'), (158, 'MN', 'MONGOLIA'), (159, 'ME', 'MONTENEGRO'), (160, 'MS', 'MONTSERRAT'), (161, 'MZ', 'MOZAMBIQUE'),
    (162, 'MM', 'MYANMAR'), (163, 'NA', 'NAMIBIA'), (164, 'NR', 'NAURU'), (165, 'NP', 'NEPAL'), (166, 'NI', 'NICARAGUA'),
    (167, 'NE', 'NÍGER'), (168, 'NG', 'NIGERIA'), (169, 'NU', 'NIUE'), (170, 'NO', 'NORUEGA'), (171, 'NC', 'NUEVA CALEDONIA'),
    (172, 'NZ', 'NUEVA ZELANDA'), (173, 'OM', 'OMÁN'), (174, 'NL', 'PAÍSES BAJOS'), (175, 'PK', 'PAKISTÁN'), (176, 'PW', 'PALAOS'),
    (177, 'PS', 'PALESTINA'), (178, 'PA', 'PANAMÁ'), (179, 'PG', 'PAPÚA NUEVA GUINEA'), (180, 'PY', 'PARAGUAY'), (181, 'PE', 'PERÚ'),
    (182, 'PF', 'POLINESIA FRANCESA'), (183, 'PL', 'POLONIA'), (184, 'PT', 'PORTUGAL'), (185, 'PR', 'PUERTO RICO'),
    (186, 'GB', 'REINO UNIDO'), (187, 'CF', 'REPÚBLICA CENTROAFRICANA'), (188, 'CG', 'REPÚBLICA DEL CONGO'),
    (189, 'CD', 'REPÚBLICA DEMOCRÁTICA DEL CONGO'), (190, 'DO', 'REPÚBLICA DOMINICANA'), (191, 'RE', 'REUNIÓN'), (192, 'RW', 'RUANDA'),
    (193, 'RO', 'RUMANÍA'), (194, 'RU', 'RUSIA'), (195, 'EH', 'SÁHARA OCCIDENTAL'), (196, 'WS', 'SAMOA'), (197, 'AS', 'SAMOA AMERICANA'),
    (198, 'BL', 'SAN BARTOLOMÉ'), (199, 'KN', 'SAN CRISTÓBAL Y NIEVES'), (200, 'SM', 'SAN MARINO'), (201, 'MF', 'SAN MARTÍN (FRANCIA)'),
    (202, 'SX', 'SAN MARTÍN (PAÍSES BAJOS)'), (203, 'PM', 'SAN PEDRO Y MIQUELÓN'), (204, 'VC', 'SAN VICENTE Y LAS GRANADINAS'),
    (205, 'SH', 'SANTA ELENA'), (206, 'LC', 'SANTA LUCÍA'), (207, 'ST', 'SANTO TOMÉ Y PRÍNCIPE'), (208, 'SN', 'SENEGAL'),
    (209, 'RS', 'SERBIA'), (210, 'SC', 'SEYCHELLES'), (211, 'SL', 'SIERRA LEONA'), (212, 'SG', 'SINGAPUR'), (213, 'SY', 'SIRIA'),
    (214, 'SO', 'SOMALIA'), (215, 'LK', 'SRI LANKA'), (216, 'ZA', 'SUDÁFRICA'), (217, 'SD', 'SUDÁN'), (218, 'SS', 'SUDÁN DEL SUR'),
    (219, 'SE', 'SUECIA'), (220, 'CH', 'SUIZA'), (221, 'SR', 'SURINAM'), (222, 'SJ', 'SVALBARD Y JAN MAYEN'), (223, 'TH', 'TAILANDIA'),
    (224, 'TW', 'TAIWÁN'), (225, 'TZ', 'TANZANIA'), (226, 'TJ', 'TAYIKISTÁN'), (227, 'IO', 'TERRITORIO BRITÁNICO DEL OCÉANO ÍNDICO'),
    (228, 'TF', 'TERRITORIOS AUSTRALES FRANCESES'), (229, 'TL', 'TIMOR ORIENTAL'), (230, 'TG', 'TOGO'), (231, 'TK', 'TOKELAU'),
    (232, 'TO', 'TONGA'), (233, 'TT', 'TRINIDAD Y TOBAGO'), (234, 'TN', 'TÚNEZ'), (235, 'TM', 'TURKMENISTÁN'), (236, 'TR', 'TURQUÍA'),
    (237, 'TV', 'TUVALU'), (238, 'UA', 'UCRANIA'), (239, 'UG', 'UGANDA'), (240, 'UY', 'URUGUAY'), (241, 'UZ', 'UZBEKISTÁN'),
    (242, 'VU', 'VANUATU'), (243, 'VE', 'VENEZUELA'), (244, 'VN', 'VIETNAM'), (245, 'WF', 'WALLIS Y FUTUNA'), (246, 'YE', 'YEMEN'),
    (247, 'DJ', 'YIBUTI'), (248, 'ZM', 'ZAMBIA'), (249, 'ZW', 'ZIMBABUE');
