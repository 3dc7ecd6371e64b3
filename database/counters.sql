-- The next key of every table that the program adds rows to. Runs when all other rows are there.
REPLACE INTO indices (indi_tabla, indi_tabla_pk, indi_pk)
WITH tablas (tabla, columna, mayor) AS (
          SELECT 'abo_abono',             'abo_pk',      max(abo_pk)      FROM abo_abono
    UNION SELECT 'almacenes',             'alm_pk',      max(alm_pk)      FROM almacenes
    UNION SELECT 'articulos',             'art_pk',      max(art_pk)      FROM articulos
    UNION SELECT 'bancos',                'banco_pk',    max(banco_pk)    FROM bancos
    UNION SELECT 'caja_det',              'cajad_pk',    max(cajad_pk)    FROM caja_det
    UNION SELECT 'cajas',                 'caja_pk',     max(caja_pk)     FROM cajas
    UNION SELECT 'cajas_cab',             'cajac_pk',    max(cajac_pk)    FROM cajas_cab
    UNION SELECT 'cargo',                 'car_pk',      max(car_pk)      FROM cargo
    UNION SELECT 'clientes',              'cli_pk',      max(cli_pk)      FROM clientes
    UNION SELECT 'cod_barras',            'cod_pk',      max(cod_pk)      FROM cod_barras
    UNION SELECT 'color',                 'color_pk',    max(color_pk)    FROM color
    UNION SELECT 'dp_dirpostal',          'dp_pk',       max(dp_pk)       FROM dp_dirpostal
    UNION SELECT 'empresa',               'emp_pk',      max(emp_pk)      FROM empresa
    UNION SELECT 'equivalencias',         'equi_pk',     max(equi_pk)     FROM equivalencias
    UNION SELECT 'escandallo',            'esca_pk',     max(esca_pk)     FROM escandallo
    UNION SELECT 'fam_articulo',          'famart_pk',   max(famart_pk)   FROM fam_articulo
    UNION SELECT 'forma_pago',            'forpa_pk',    max(forpa_pk)    FROM forma_pago
    UNION SELECT 'fot_foto',              'fot_pk',      max(fot_pk)      FROM fot_foto
    UNION SELECT 'fra_cab',               'fracab_pk',   max(fracab_pk)   FROM fra_cab
    UNION SELECT 'fra_det',               'fradet_pk',   max(fradet_pk)   FROM fra_det
    UNION SELECT 'frp_factura_proveedor', 'frp_pk',      max(frp_pk)      FROM frp_factura_proveedor
    UNION SELECT 'historico_inv',         'hist_pk',     max(hist_pk)     FROM historico_inv
    UNION SELECT 'idi_idioma',            'idi_pk',      max(idi_pk)      FROM idi_idioma
    UNION SELECT 'log',                   'log_pk',      max(log_pk)      FROM log
    UNION SELECT 'pag_condiciones',       'pag_cond_pk', max(pag_cond_pk) FROM pag_condiciones
    UNION SELECT 'pag_terminos',          'pag_term_pk', max(pag_term_pk) FROM pag_terminos
    UNION SELECT 'pais',                  'pais_pk',     max(pais_pk)     FROM pais
    UNION SELECT 'pedidos_cab',           'pecab_pk',    max(pecab_pk)    FROM pedidos_cab
    UNION SELECT 'pedidos_det',           'pedet_pk',    max(pedet_pk)    FROM pedidos_det
    UNION SELECT 'perfiles',              'perf_pk',     max(perf_pk)     FROM perfiles
    UNION SELECT 'perm_perf',             'pp_pk',       max(pp_pk)       FROM perm_perf
    UNION SELECT 'pro_articulo',          'proa_pk',     max(proa_pk)     FROM pro_articulo
    UNION SELECT 'proveedores',           'pro_pk',      max(pro_pk)      FROM proveedores
    UNION SELECT 'provincia',             'prov_pk',     max(prov_pk)     FROM provincia
    UNION SELECT 'relacion_articulos',    'relart_pk',   max(relart_pk)   FROM relacion_articulos
    UNION SELECT 'reservas',              'reserva_pk',  max(reserva_pk)  FROM reservas
    UNION SELECT 'tallas',                'talla_pk',    max(talla_pk)    FROM tallas
    UNION SELECT 'tarifas',               'tari_pk',     max(tari_pk)     FROM tarifas
    UNION SELECT 'temporada',             'tempo_pk',    max(tempo_pk)    FROM temporada
    UNION SELECT 'tipo_cliente',          'tcli_pk',     max(tcli_pk)     FROM tipo_cliente
    UNION SELECT 'tipo_iva',              'iva_pk',      max(iva_pk)      FROM tipo_iva
    UNION SELECT 'tipo_talla',            'tipta_pk',    max(tipta_pk)    FROM tipo_talla
    UNION SELECT 'tipo_tarifa',           'titar_pk',    max(titar_pk)    FROM tipo_tarifa
    UNION SELECT 'usuarios',              'usu_pk',      max(usu_pk)      FROM usuarios
    UNION SELECT 'ventas_cab',            'ven_pk',      max(ven_pk)      FROM ventas_cab
    UNION SELECT 'ventas_det',            'vendet_pk',   max(vendet_pk)   FROM ventas_det
    UNION SELECT 'ventas_det_temp',       'ventemp_pk',  max(ventemp_pk)  FROM ventas_det_temp
    UNION SELECT 'ventas_temp',           'ven_pk2',     max(ven_pk2)     FROM ventas_temp
    UNION SELECT 'vf_vencimiento',        'vf_pk',       max(vf_pk)       FROM vf_vencimiento
)
SELECT tabla, columna, ifnull(mayor, 0) + 1 FROM tablas;
