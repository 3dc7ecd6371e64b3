-- All that was sold, in plain words: a payment for a reserved sale only repeats its lines.
CREATE OR REPLACE SQL SECURITY INVOKER VIEW articulos_vendidos AS
SELECT PERIOD_DIFF(DATE_FORMAT(CURDATE(), '%Y%m'), DATE_FORMAT(venca_fecha, '%Y%m')) AS hace_meses,
    DATE_FORMAT(venca_fecha, '%Y-%m') AS mes, venca_fecha AS fecha, art_desc AS articulo, famart_desc AS familia, tipta_desc AS talla,
    color_desc AS color, alm_nombre AS almacen, vendet_cant AS unidades, vendet_importe AS importe
FROM ventas_det JOIN ventas_cab ON ventas_cab.ven_pk = ventas_det.ven_pk AND ventas_cab.venca_alm = ventas_det.venca_alm
    JOIN articulos ON articulos.art_pk = ventas_det.art_pk LEFT JOIN fam_articulo ON fam_articulo.famart_pk = articulos.famart_pk
    LEFT JOIN tallas ON tallas.talla_pk = ventas_det.talla_pk AND tallas.talla_alm = ventas_det.talla_alm
    LEFT JOIN tipo_talla ON tipo_talla.tipta_pk = tallas.tipta_pk LEFT JOIN color ON color.color_pk = tallas.color_pk
    LEFT JOIN almacenes ON alm_pk = ventas_cab.venca_alm
WHERE ven_pk2 IS NULL;

-- What was charged for sales at each VAT rate: net amount, VAT and surcharge, as the list of sales has them. A discount on the whole sale
-- takes from each rate its share in what was sold. The highest rate gets the cent that rounding leaves.
CREATE OR REPLACE SQL SECURITY INVOKER VIEW iva_ventas AS
WITH tipos AS (
    SELECT ventas_cab.ven_pk, ventas_cab.venca_alm, venca_fecha, venca_base, IFNULL(venca_imprec, 0) AS venca_imprec,
        venca_base + IFNULL(venca_impiva, 0) + IFNULL(venca_imprec, 0) AS pagado,
        IFNULL(vendet_iva, IFNULL(famart_iva, 0)) AS iva, IFNULL(vendet_requiv, 0) AS recargo,
        SUM(vendet_importe) AS importe, SUM(GREATEST(vendet_importe, 0)) AS vendido
    FROM ventas_cab JOIN ventas_det ON ventas_det.ven_pk = ventas_cab.ven_pk AND ventas_det.venca_alm = ventas_cab.venca_alm
        LEFT JOIN articulos ON articulos.art_pk = ventas_det.art_pk LEFT JOIN fam_articulo ON fam_articulo.famart_pk = articulos.famart_pk
    WHERE ven_pk2 IS NULL AND tipov_pk <> 5 GROUP BY venca_fecha, ven_pk, venca_alm, iva, recargo
), rebajados AS (
    SELECT tipos.*,
        importe - IFNULL((SUM(importe) OVER venta - pagado) * vendido / NULLIF(SUM(vendido) OVER venta, 0), 0) AS suyo,
        ROW_NUMBER() OVER (PARTITION BY venca_fecha, ven_pk, venca_alm
            ORDER BY importe = 0 AND vendido = 0, iva DESC, recargo DESC) AS orden
    FROM tipos WINDOW venta AS (PARTITION BY venca_fecha, ven_pk, venca_alm)
), redondeados AS (
    SELECT rebajados.*, ROUND(suyo, 2) AS total, ROUND(suyo / (1 + (iva + recargo) / 100), 2) AS neto,
        ROUND(ROUND(suyo / (1 + (iva + recargo) / 100), 2) * recargo / 100, 2) AS de_recargo
    FROM rebajados
), cuadrados AS (
    SELECT venca_fecha, venca_alm, iva, recargo, total + IF(orden = 1, pagado - SUM(total) OVER venta, 0) AS importe,
        neto + IF(orden = 1, venca_base - SUM(neto) OVER venta, 0) AS base,
        de_recargo + IF(orden = 1, venca_imprec - SUM(de_recargo) OVER venta, 0) AS cuota_recargo
    FROM redondeados WINDOW venta AS (PARTITION BY venca_fecha, ven_pk, venca_alm)
)
SELECT PERIOD_DIFF(DATE_FORMAT(CURDATE(), '%Y%m'), DATE_FORMAT(venca_fecha, '%Y%m')) AS hace_meses,
    DATE_FORMAT(venca_fecha, '%Y-%m') AS mes, venca_fecha AS fecha, alm_nombre AS almacen, iva, recargo,
    base, importe - base - cuota_recargo AS cuota_iva, cuota_recargo, importe
FROM cuadrados LEFT JOIN almacenes ON alm_pk = venca_alm;

-- The users without their passwords.
CREATE OR REPLACE SQL SECURITY INVOKER VIEW empleados AS
SELECT usu_pk, car_pk, perf_pk, pais_pk, prov_pk, usu_nombre, usu_ape1, usu_ape2, usu_dni, usu_ss, usu_dir, usu_poblacion, usu_cp,
    usu_telefono, usu_login, usu_activo, usu_acceso
FROM usuarios;
