-- What was charged for sales at each VAT rate: net amount, VAT and surcharge, as the list of sales and the accountant's books have them. A
-- discount on the whole sale takes from each rate its share in what was sold, and one below 0 its share in what came back. Older programs
-- shared out the cents otherwise; their sales are "antigua".
CREATE OR REPLACE SQL SECURITY INVOKER VIEW iva_ventas AS
WITH tipos AS (
    SELECT ventas_cab.ven_pk, ventas_cab.venca_alm, venca_fecha, venca_importe, venca_base, IFNULL(venca_imprec, 0) AS venca_imprec,
        venca_base + IFNULL(venca_impiva, 0) + IFNULL(venca_imprec, 0) AS pagado, venca_dto_lineas IS NULL AS antigua,
        IFNULL(vendet_iva, IFNULL(famart_iva, 0)) AS iva, IFNULL(vendet_requiv, 0) AS recargo,
        SUM(vendet_importe) AS importe, SUM(GREATEST(vendet_importe, 0)) AS vendido
    FROM ventas_cab JOIN ventas_det ON ventas_det.ven_pk = ventas_cab.ven_pk AND ventas_det.venca_alm = ventas_cab.venca_alm
        LEFT JOIN articulos ON articulos.art_pk = ventas_det.art_pk LEFT JOIN fam_articulo ON fam_articulo.famart_pk = articulos.famart_pk
    WHERE ven_pk2 IS NULL AND tipov_pk <> 5 GROUP BY venca_fecha, ven_pk, venca_alm, iva, recargo
), ordenados AS (
    SELECT tipos.*,
        CASE WHEN antigua OR venca_importe > pagado THEN vendido WHEN SUM(importe - vendido) OVER venta <> 0 THEN importe - vendido
            ELSE importe END AS rebajable,
        ROW_NUMBER() OVER (PARTITION BY venca_fecha, ven_pk, venca_alm
            ORDER BY importe = 0 AND vendido = 0, iva DESC, recargo DESC) AS orden,
        ROW_NUMBER() OVER (PARTITION BY venca_fecha, ven_pk, venca_alm ORDER BY ABS(importe) DESC, iva, recargo) AS tamano
    FROM tipos WINDOW venta AS (PARTITION BY venca_fecha, ven_pk, venca_alm)
), sumados AS (
    SELECT ordenados.*, importe - IFNULL((SUM(importe) OVER venta - pagado) * rebajable / NULLIF(SUM(rebajable) OVER venta, 0), 0) AS suyo,
        IF(orden = 1, pagado, ROUND(SUM(importe) OVER hasta, 2) - IFNULL(ROUND(
            (venca_importe - pagado) * SUM(rebajable) OVER hasta / NULLIF(SUM(rebajable) OVER venta, 0), 2), 0)) AS hasta_este
    FROM ordenados WINDOW venta AS (PARTITION BY venca_fecha, ven_pk, venca_alm),
        hasta AS (PARTITION BY venca_fecha, ven_pk, venca_alm ORDER BY orden DESC)
), rebajados AS (
    SELECT venca_fecha, ven_pk, venca_alm, venca_base, venca_imprec, pagado, iva, recargo, orden, IF(antigua, orden, tamano) = 1 AS cuadra,
        IF(antigua, suyo, hasta_este - IFNULL(LAG(hasta_este) OVER hasta, 0)) AS suyo
    FROM sumados WINDOW hasta AS (PARTITION BY venca_fecha, ven_pk, venca_alm ORDER BY orden DESC)
), redondeados AS (
    SELECT rebajados.*, ROUND(suyo, 2) AS total, ROUND(suyo / (1 + (iva + recargo) / 100), 2) AS neto,
        ROUND(ROUND(suyo / (1 + (iva + recargo) / 100), 2) * recargo / 100, 2) AS de_recargo
    FROM rebajados
), cuadrados AS (
    SELECT venca_fecha, venca_alm, iva, recargo, total + IF(orden = 1, pagado - SUM(total) OVER venta, 0) AS importe,
        neto + IF(cuadra, venca_base - SUM(neto) OVER venta, 0) AS base,
        de_recargo + IF(cuadra, venca_imprec - SUM(de_recargo) OVER venta, 0) AS cuota_recargo
    FROM redondeados WINDOW venta AS (PARTITION BY venca_fecha, ven_pk, venca_alm)
)
SELECT PERIOD_DIFF(DATE_FORMAT(CURDATE(), '%Y%m'), DATE_FORMAT(venca_fecha, '%Y%m')) AS hace_meses,
    DATE_FORMAT(venca_fecha, '%Y-%m') AS mes, venca_fecha AS fecha, alm_nombre AS almacen, iva, recargo,
    base, importe - base - cuota_recargo AS cuota_iva, cuota_recargo, importe
FROM cuadrados LEFT JOIN almacenes ON alm_pk = venca_alm;
