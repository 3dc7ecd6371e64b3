-- A shop as the first program made it, from before there were changes: never edited. What the changes make of it is compared with a new shop.

ALTER DATABASE CHARACTER SET utf8mb4 COLLATE utf8mb4_spanish_ci;
SET default_storage_engine = InnoDB;
CREATE TABLE articulos (art_pk int NOT NULL, famart_pk int, estart_pk int DEFAULT 1, tempo_pk int, art_desc varchar(255),
    art_ref varchar(20), art_stock_min int, art_stock_max int, art_precio decimal(12,3), art_dto decimal(12,2) DEFAULT 0,
    art_margen decimal(12,2), art_stock_actual decimal(12,3) NOT NULL DEFAULT 0, art_codbar varchar(20), art_pvp decimal(12,3),
    art_preciomedio decimal(12,2), art_modificado tinyint DEFAULT 0, art_pvp2 decimal(12,3), art_impresora tinyint DEFAULT 0,
    art_escandallo tinyint DEFAULT 0, art_orden int, art_etiqueta varchar(15),
    art_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (art_pk), INDEX (art_desc),
    INDEX (art_ref), INDEX (art_codbar), INDEX (famart_pk), INDEX (art_acceso));
CREATE TABLE fam_articulo (famart_pk int NOT NULL, famart_desc varchar(100), famart_iva decimal(12,2) DEFAULT 0,
    famart_dto decimal(12,2) DEFAULT 0, famart_margen decimal(12,2) DEFAULT 0, famart_visible tinyint DEFAULT 1,
    famart_recargo decimal(12,2) DEFAULT 0, famart_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (famart_pk));
CREATE TABLE tipo_talla (tipta_pk int NOT NULL, famart_pk int, tipta_desc varchar(4),
    tipta_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (tipta_pk), INDEX (famart_pk));
CREATE TABLE color (color_pk int NOT NULL, color_desc varchar(255), color_codigo varchar(255),
    color_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (color_pk),
    INDEX (color_codigo(20)));
CREATE TABLE temporada (tempo_pk int NOT NULL, tempo_desc varchar(50),
    tempo_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (tempo_pk));
CREATE TABLE estado_articulo (estart_pk int NOT NULL, estart_desc varchar(60), PRIMARY KEY (estart_pk));
CREATE TABLE tallas (talla_pk int NOT NULL, talla_alm int NOT NULL, art_pk int, tipta_pk int, color_pk int,
    talla_stock decimal(12,3) NOT NULL DEFAULT 0, talla_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    talla_activo_sn tinyint DEFAULT 1, PRIMARY KEY (talla_pk, talla_alm), INDEX (art_pk, talla_alm), INDEX (talla_acceso));
CREATE TABLE pro_articulo (proa_pk int NOT NULL, art_pk int, pro_pk int, proa_ref varchar(60), proa_precio decimal(12,3),
    proa_stock decimal(12,3) NOT NULL DEFAULT 0, proa_rotura decimal(12,3) NOT NULL DEFAULT 0,
    proa_defecto decimal(12,3) NOT NULL DEFAULT 0, proa_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (proa_pk), INDEX (art_pk, pro_pk), INDEX (pro_pk), INDEX (proa_ref), INDEX (proa_acceso));
CREATE TABLE cod_barras (cod_pk int NOT NULL, art_pk int, cod_barra varchar(20), cod_cantidad int, cod_precio decimal(12,3),
    cod_desc varchar(100), PRIMARY KEY (cod_pk), INDEX (cod_barra), INDEX (art_pk));
CREATE TABLE relacion_articulos (relart_pk int NOT NULL, art_pk1 int, art_pk2 int, PRIMARY KEY (relart_pk), INDEX (art_pk1),
    INDEX (art_pk2));
CREATE TABLE escandallo (esca_pk int NOT NULL, art_pk1 int, art_pk2 int, esca_cantidad decimal(12,3), esca_tipo int,
    PRIMARY KEY (esca_pk), INDEX (art_pk1), INDEX (art_pk2));
CREATE TABLE fot_foto (fot_pk int NOT NULL, art_pk int,
    fot_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, fot_foto longblob, PRIMARY KEY (fot_pk),
    INDEX (art_pk));
CREATE TABLE tipo_tarifa (titar_pk int NOT NULL, titar_desc varchar(50), PRIMARY KEY (titar_pk));
CREATE TABLE tarifas (tari_pk int NOT NULL, cli_pk int, cli_alm int, titar_pk int, famart_pk int, art_pk int, tari_pvp decimal(12,3),
    tari_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (tari_pk),
    INDEX (art_pk, titar_pk), INDEX (cli_pk, cli_alm, art_pk), INDEX (titar_pk));
CREATE TABLE historico_inv (hist_pk int NOT NULL, hist_alm int NOT NULL, art_pk int, hist_antes decimal(12,3),
    hist_despues decimal(12,3), hist_fecha date, talla_pk int, talla_alm int,
    hist_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (hist_pk, hist_alm),
    INDEX (art_pk), INDEX (hist_fecha), INDEX (talla_pk, talla_alm), INDEX (hist_acceso));
CREATE TABLE stp_stock_pda (stp_pk int NOT NULL, alm_pk int, art_pk int, stp_cantidad decimal(12,3), PRIMARY KEY (stp_pk),
    INDEX (alm_pk, art_pk));
CREATE TABLE ventas_cab (ven_pk int NOT NULL, venca_alm int NOT NULL, usu_pk int, emp_pk int, cli_pk int, cli_alm int, tipov_pk int,
    venca_importe decimal(12,2) DEFAULT 0, venca_efectivo decimal(12,2) DEFAULT 0, venca_tarjeta decimal(12,2) DEFAULT 0,
    venca_comision decimal(12,2) DEFAULT 0, venca_dto decimal(12,2) DEFAULT 0, venca_obs varchar(255), venca_fecha date,
    venca_hora time, venca_valein decimal(12,2) DEFAULT 0, venca_valeout decimal(12,2) DEFAULT 0, venca_base decimal(12,2) DEFAULT 0,
    venca_impiva decimal(12,2) DEFAULT 0, venca_imprec decimal(12,2) DEFAULT 0, banco_pk int, pag_term_pk int, forpa_pk int,
    fracab_pk int, fracab_alm int, venca_sinc_conta tinyint,
    venca_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (ven_pk, venca_alm),
    INDEX (venca_alm, ven_pk), INDEX (venca_fecha, venca_alm), INDEX (cli_pk, cli_alm), INDEX (fracab_pk, fracab_alm),
    INDEX (tipov_pk, venca_fecha), INDEX (venca_alm, venca_acceso));
CREATE TABLE ventas_det (vendet_pk int NOT NULL, ven_pk int NOT NULL, venca_alm int NOT NULL, ven_pk2 int, venca_alm2 int, art_pk int,
    art_pk2 int, talla_pk int, talla_alm int, tdet_pk int DEFAULT 0, vendet_cant decimal(12,3), vendet_importe decimal(12,3),
    vendet_dto decimal(12,3), vendet_unidad decimal(12,3), vendet_imp_unit decimal(12,3), vendet_iva decimal(12,2),
    vendet_requiv decimal(12,2), vendet_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (ven_pk, venca_alm, vendet_pk), INDEX (vendet_pk), INDEX (art_pk), INDEX (ven_pk2, venca_alm2),
    INDEX (talla_pk, talla_alm), INDEX (venca_alm, vendet_acceso));
CREATE TABLE tipo_venta (tipov_pk int NOT NULL, tipov_desc varchar(60), PRIMARY KEY (tipov_pk));
CREATE TABLE ventas_temp (ven_pk2 int NOT NULL, tipov_pk int, cli_pk int, cli_alm int, banco_pk int, usu_pk int,
    vente_importe decimal(12,2) DEFAULT 0, vente_efectivo decimal(12,2) DEFAULT 0, vente_tarjeta decimal(12,2) DEFAULT 0,
    vente_comision decimal(12,2) DEFAULT 0, vente_dto decimal(12,2) DEFAULT 0, vente_obs varchar(255), vente_fecha date,
    vente_hora time, vente_valein decimal(12,2) DEFAULT 0, vente_valeout decimal(12,2) DEFAULT 0, caja_pk int, vente_alm int,
    vente_mesa int, forpa_pk int, pag_term_pk int, PRIMARY KEY (ven_pk2), INDEX (caja_pk, vente_alm), INDEX (vente_mesa));
CREATE TABLE ventas_det_temp (ventemp_pk int NOT NULL, ven_pk2 int, art_pk int, tdet_pk int DEFAULT 0, ventemp_cant decimal(12,3),
    ventemp_importe decimal(12,3), ventemp_dto decimal(12,2) DEFAULT 0, talla_pk int, talla_alm int, ventemp_alm int,
    ventemp_recargo decimal(12,2), ventemp_iva decimal(12,2), PRIMARY KEY (ventemp_pk), INDEX (ven_pk2), INDEX (art_pk));
CREATE TABLE salon (salon_pk int NOT NULL, x int, y int, PRIMARY KEY (salon_pk));
CREATE TABLE cajas (caja_pk int NOT NULL, caja_desc varchar(60), caja_limiteefec decimal(12,2), caja_alm int,
    caja_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (caja_pk));
CREATE TABLE cajas_cab (cajac_pk int NOT NULL, cajac_alm int NOT NULL, caja_pk int, usu_pk int, usu_usu_pk int, cajac_fecha date,
    cajac_horaa time, cajac_horac time, cajac_cambio decimal(12,2) DEFAULT 0, cajac_remanente decimal(12,2),
    cajac_retirada decimal(12,2) DEFAULT 0, cajac_descuadre decimal(12,2), cajac_numavisos int DEFAULT 0,
    cajac_queda_en_caja decimal(12,2), cajac_tarjeta decimal(12,2),
    cajac_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (cajac_pk, cajac_alm),
    INDEX (caja_pk, cajac_alm, cajac_horac), INDEX (cajac_fecha), INDEX (cajac_acceso));
CREATE TABLE caja_det (cajad_pk int NOT NULL, cajac_pk int NOT NULL, cajac_alm int NOT NULL, tipooc_pk int,
    cajad_importe decimal(12,2) DEFAULT 0, cajad_fecha date, cajad_hora time, ven_pk int, venca_alm int,
    cajad_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (cajac_pk, cajac_alm, cajad_pk),
    INDEX (cajad_pk), INDEX (ven_pk, venca_alm), INDEX (cajad_acceso));
CREATE TABLE tipo_operacaja (tipooc_pk int NOT NULL, tipooc_desc varchar(60), PRIMARY KEY (tipooc_pk));
CREATE TABLE log (log_pk int NOT NULL, log_fecha date, log_hora time, log_texto varchar(255), PRIMARY KEY (log_pk), INDEX (log_fecha));
CREATE TABLE proveedores (pro_pk int NOT NULL, pro_nombre varchar(120), pro_cif varchar(10), pro_dir varchar(120),
    pro_poblacion varchar(100), pro_cp int, prov_pk int, pais_pk int, pro_telefono varchar(12), pro_fax varchar(12),
    pro_mail varchar(60), pro_obs varchar(255), forpa_pk int, pag_term_pk int, pro_ccc varchar(20) DEFAULT '00000000000000000000',
    pro_cuenta varchar(12), pro_activo_sn tinyint DEFAULT 1, pro_central_sn tinyint DEFAULT 0,
    pro_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (pro_pk), INDEX (pro_cif),
    INDEX (pro_nombre));
CREATE TABLE equivalencias (equi_pk int NOT NULL, pro_pk int, equi_campo varchar(255), equi_equi varchar(255), PRIMARY KEY (equi_pk),
    INDEX (pro_pk));
CREATE TABLE pedidos_cab (pecab_pk int NOT NULL, pecab_alm int NOT NULL, pro_pk int, estped_pk int, pedet_fechasal date,
    pedet_fechaeen date, pecab_importe decimal(12,2) DEFAULT 0, pecab_importe_total decimal(12,2) DEFAULT 0,
    pecab_referencia varchar(255), emp_pk int, frp_pk int, forpa_pk int,
    pecab_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (pecab_pk, pecab_alm),
    INDEX (pro_pk, estped_pk), INDEX (frp_pk), INDEX (estped_pk), INDEX (pecab_acceso));
CREATE TABLE pedidos_det (pedet_pk int NOT NULL, pecab_pk int NOT NULL, pecab_alm int NOT NULL, estped_pk int, proa_pk int,
    talla_pk int, talla_alm int, pedet_cant decimal(12,3) DEFAULT 0, pedet_cant_real decimal(12,3) DEFAULT 0,
    pedet_defectuosos decimal(12,3) DEFAULT 0, pedet_rotos decimal(12,3) DEFAULT 0, pedet_precio decimal(12,3), pedet_fechaent date,
    pedet_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (pecab_pk, pecab_alm, pedet_pk),
    INDEX (pedet_pk), INDEX (proa_pk, estped_pk), INDEX (talla_pk, talla_alm), INDEX (pedet_acceso));
CREATE TABLE estado_pedido (estped_pk int NOT NULL, estped_desc varchar(60), PRIMARY KEY (estped_pk));
CREATE TABLE frp_factura_proveedor (frp_pk int NOT NULL, pro_pk int, forpa_pk int, pag_term_pk int, frp_numero varchar(30),
    frp_fecha date, frp_importe decimal(12,3), frp_exportado_sn tinyint, PRIMARY KEY (frp_pk), INDEX (pro_pk), INDEX (frp_fecha));
CREATE TABLE pda_ped_pedidos (ped_pk int NOT NULL, num_albaran varchar(100), num_pedido int, alm_pk int, PRIMARY KEY (ped_pk));
CREATE TABLE pda_ped_articulos (ped_art_pk int NOT NULL, ped_pk int, art_pk int, ped_art_cantidad decimal(12,3),
    PRIMARY KEY (ped_art_pk), INDEX (ped_pk));
CREATE TABLE clientes (cli_pk int NOT NULL, cli_alm int NOT NULL, tcli_pk int DEFAULT 1, cli_nombre varchar(60), cli_ape1 varchar(60),
    cli_ape2 varchar(60), cli_dir varchar(120), cli_poblacion varchar(100), cli_telefono varchar(12), cli_fax varchar(12),
    cli_mail varchar(60), cli_sexo varchar(1), cli_cif varchar(10), pais_pk int, prov_pk int, cli_obs varchar(255), cli_cp int,
    cli_cuenta varchar(12), pag_term_pk int, forpa_pk int, cli_recargo tinyint DEFAULT 0, cli_activo_sn tinyint DEFAULT 1,
    cli_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (cli_pk, cli_alm), INDEX (cli_cif),
    INDEX (cli_nombre, cli_ape1), INDEX (cli_acceso));
CREATE TABLE tipo_cliente (tcli_pk int NOT NULL, tcli_desc varchar(60), tcli_dto decimal(12,2) DEFAULT 0, PRIMARY KEY (tcli_pk));
CREATE TABLE fra_cab (fracab_pk int NOT NULL, fracab_alm int NOT NULL, fracab_num varchar(30), fracab_tipo int, fracab_fecha date,
    fracab_bruto decimal(12,2) DEFAULT 0, fracab_importe decimal(12,2) DEFAULT 0, fracab_entregado decimal(12,2) DEFAULT 0,
    fracab_dto_glob decimal(12,2) DEFAULT 0, estfra_pk int, pag_term_pk int, forpa_pk int, abo_pk int DEFAULT 0,
    fracab_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (fracab_pk, fracab_alm),
    INDEX (fracab_fecha), INDEX (fracab_num), INDEX (estfra_pk), INDEX (fracab_acceso));
CREATE TABLE fra_det (fradet_pk int NOT NULL, fracab_pk int NOT NULL, fracab_alm int NOT NULL, ven_pk int, venca_alm int, art_pk int,
    fradet_cantidad decimal(12,3), fradet_unidad decimal(12,3), fradet_dto decimal(12,3), fradet_importe decimal(12,3),
    fradet_iva decimal(12,2), fradet_requiv decimal(12,2), fradet_impiva decimal(12,3), fradet_imprec decimal(12,3),
    fradet_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (fracab_pk, fracab_alm, fradet_pk), INDEX (fradet_pk), INDEX (ven_pk, venca_alm), INDEX (art_pk),
    INDEX (fradet_acceso));
CREATE TABLE estado_factura (estfra_pk int NOT NULL, estfra_desc varchar(100), PRIMARY KEY (estfra_pk));
CREATE TABLE abo_abono (abo_pk int NOT NULL, abo_numero varchar(20), abo_fecha date, PRIMARY KEY (abo_pk));
CREATE TABLE vf_vencimiento (vf_pk int NOT NULL, vfe_pk int DEFAULT 1, fracab_pk int, fracab_alm int, frp_pk int, vf_fecha date,
    vf_importe decimal(12,3), vf_pagado decimal(12,3) DEFAULT 0, vf_fecha_ingreso date, vf_sinc_conta tinyint, PRIMARY KEY (vf_pk),
    INDEX (fracab_pk, fracab_alm), INDEX (frp_pk), INDEX (vf_fecha, vfe_pk));
CREATE TABLE vfe_estado (vfe_pk int NOT NULL, vfe_desc varchar(60), PRIMARY KEY (vfe_pk));
CREATE TABLE forma_pago (forpa_pk int NOT NULL, forpa_desc varchar(100), PRIMARY KEY (forpa_pk));
CREATE TABLE pag_terminos (pag_term_pk int NOT NULL, pag_term_cod varchar(6), pag_term_desc varchar(100), pag_term_plazos int,
    pag_term_activo tinyint DEFAULT 1, pag_term_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (pag_term_pk));
CREATE TABLE pag_condiciones (pag_cond_pk int NOT NULL, pag_term_pk int, pag_cond_cod varchar(6), pag_cond_nplazo int,
    pag_cond_fmes tinyint DEFAULT 0, pag_cond_tvenc int, pag_cond_venca int, pag_cond_valor decimal(12,2),
    pag_cond_diafijo int DEFAULT 0, pag_cond_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (pag_cond_pk), INDEX (pag_term_pk));
CREATE TABLE bancos (banco_pk int NOT NULL, banco_desc varchar(100), banco_cta varchar(20), banco_comi decimal(12,2) DEFAULT 0,
    banco_telefono varchar(12), banco_fax varchar(12), banco_mail varchar(60), banco_cuenta varchar(12), PRIMARY KEY (banco_pk));
CREATE TABLE tipo_iva (iva_pk int NOT NULL, iva_valor decimal(12,3), iva_recargo decimal(12,3), iva_desc varchar(30),
    iva_cuenta varchar(30), iva_cuenta_sop varchar(20), iva_cuenta_rec varchar(20), iva_cuenta_rep varchar(20), PRIMARY KEY (iva_pk));
CREATE TABLE usuarios (usu_pk int NOT NULL, car_pk int, perf_pk int, pais_pk int, prov_pk int, usu_nombre varchar(60),
    usu_ape1 varchar(60), usu_ape2 varchar(60), usu_dni varchar(10), usu_ss varchar(14), usu_dir varchar(120),
    usu_poblacion varchar(100), usu_cp int, usu_telefono varchar(12), usu_login varchar(8), usu_clave varchar(255),
    usu_activo int DEFAULT 1, usu_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (usu_pk),
    INDEX (usu_login), INDEX (usu_dni));
CREATE TABLE cargo (car_pk int NOT NULL, car_desc varchar(60), PRIMARY KEY (car_pk));
CREATE TABLE perfiles (perf_pk int NOT NULL, perf_desc varchar(120),
    perf_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (perf_pk));
CREATE TABLE permisos (per_pk int NOT NULL, per_desc varchar(60), per_nombre varchar(15), PRIMARY KEY (per_pk), UNIQUE (per_nombre));
CREATE TABLE perm_perf (pp_pk int NOT NULL, per_pk int, perf_pk int, PRIMARY KEY (pp_pk), INDEX (perf_pk, per_pk));
CREATE TABLE usa_usuario_almacen (usu_pk int NOT NULL, alm_pk int NOT NULL,
    usa_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (usu_pk, alm_pk));
CREATE TABLE empresa (emp_pk int NOT NULL, dp_pk int, emp_desc varchar(255), emp_cif varchar(9), emp_activa_sn tinyint DEFAULT 1,
    emp_iva_sn tinyint DEFAULT 1, emp_fact_pre varchar(10), emp_fact_num int DEFAULT 1, emp_fact_suf varchar(10),
    emp_abo_pre varchar(10), emp_abo_num int DEFAULT 1, emp_abo_suf varchar(10), emp_cc_caja varchar(20), emp_cc_ventas varchar(20),
    emp_cc_gastos varchar(20), emp_cc_devol varchar(20), emp_cc_compra varchar(20), emp_cc_vale varchar(20), emp_cc_dcto varchar(20),
    emp_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (emp_pk));
CREATE TABLE emp_alm (emp_pk int NOT NULL, alm_pk int NOT NULL,
    empa_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (emp_pk, alm_pk), INDEX (alm_pk));
CREATE TABLE dp_dirpostal (dp_pk int NOT NULL, pais_pk int, prov_pk int, cp_pk int, dp_calle varchar(200), dp_numero varchar(10),
    dp_telefono varchar(20), dp_fax varchar(20), dp_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (dp_pk));
CREATE TABLE almacenes (alm_pk int NOT NULL, alm_nombre varchar(50),
    alm_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, alm_central_sn tinyint DEFAULT 0,
    alm_ult_actualiz datetime, alm_actualizando_sn tinyint DEFAULT 0, alm_parc_actualiz datetime, PRIMARY KEY (alm_pk));
CREATE TABLE reservas (reserva_pk int NOT NULL, reserva_alm int NOT NULL, reserva_ref varchar(60), reserva_art int, reserva_cant int,
    reserva_desde int, reserva_hasta int, reserva_estado int, reserva_obs varchar(255), PRIMARY KEY (reserva_pk, reserva_alm),
    INDEX (reserva_hasta, reserva_estado));
CREATE TABLE temp (art_pk int, art_stock decimal(12,3), INDEX (art_pk));
CREATE TABLE pais (pais_pk int NOT NULL, pais_desc varchar(100), pais_cod varchar(2),
    pais_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (pais_pk));
CREATE TABLE provincia (prov_pk int NOT NULL, pais_pk int, prov_desc varchar(100),
    prov_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (prov_pk), INDEX (pais_pk));
CREATE TABLE cp (cp_pk int NOT NULL, cp_municipio varchar(100), prov_pk int, cp_distrito varchar(100), PRIMARY KEY (cp_pk));
CREATE TABLE descriptores (desc_pk int NOT NULL, desc_alm int NOT NULL, desc_codigo varchar(255), desc_desc varchar(255),
    PRIMARY KEY (desc_pk, desc_alm));
CREATE TABLE indices (indi_tabla varchar(30) NOT NULL, indi_pk int NOT NULL DEFAULT 1, indi_tabla_pk varchar(30),
    PRIMARY KEY (indi_tabla));
CREATE TABLE idi_idioma (idi_pk int NOT NULL, idi_desc varchar(20), idi_cod varchar(2), idi_activo tinyint DEFAULT 1,
    idi_imagen varchar(60), idi_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (idi_pk));
CREATE TABLE multileng (multil_codigo int NOT NULL, idi_pk int NOT NULL, multil_desc varchar(255),
    multil_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp, PRIMARY KEY (idi_pk, multil_codigo),
    INDEX (multil_acceso));

INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (1, 'TIENDA'), (2, 'BAR');
INSERT INTO descriptores (desc_pk, desc_alm, desc_codigo) VALUES (1, 1, '50'), (1, 2, '70');
INSERT INTO perfiles (perf_pk, perf_desc) VALUES (1, 'SUPER'), (2, 'VENDEDOR');
INSERT INTO permisos (per_pk, per_nombre, per_desc) VALUES (10, 'prin_prin', 'PRINCIPAL'), (20, 'camb_usu', 'Cambiar de usuario');
INSERT INTO perm_perf (pp_pk, per_pk, perf_pk) VALUES (1, 10, 1), (2, 20, 1), (3, 10, 2);
INSERT INTO idi_idioma (idi_pk, idi_desc, idi_cod) VALUES (1, 'Español', 'ES'), (2, 'English', 'EN');
INSERT INTO articulos (art_pk, art_ref, art_desc) VALUES (70, '12', 'CAMISETA');
-- The reduced price of one was typed, and the percentage of the other
INSERT INTO articulos (art_pk, art_ref, art_desc, art_pvp, art_dto, art_pvp2) VALUES
 (71, '00013', 'ABRIGO', 189, 31.75, 129), (72, '13', 'GORRA', 9.99, 33, 6.693);
INSERT INTO tipo_iva (iva_pk, iva_valor, iva_desc) VALUES (9, 7, 'SIN RECARGO');
INSERT INTO empresa (emp_pk, emp_fact_pre, emp_abo_pre) VALUES (1, 'F', 'R'), (2, NULL, NULL), (3, 'SERIE-2026', 'SERIE-2026');
INSERT INTO indices (indi_tabla, indi_tabla_pk, indi_pk) VALUES ('articulos', 'art_pk', 90);
-- Two belts and a broken one were reserved and cancelled
INSERT INTO ventas_cab (ven_pk, venca_alm, tipov_pk, venca_obs)
 VALUES (5, 1, 4, ''), (6, 1, 3, 'Cancelación V. Apartada.Origen:5, Almacén: 1');
INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, tdet_pk, vendet_cant)
 VALUES (10, 5, 1, 70, 0, 1), (11, 5, 1, 70, 3, 1), (12, 5, 1, 70, 0, 1), (13, 6, 1, 70, 1, -1), (14, 6, 1, 70, 1, -1);
