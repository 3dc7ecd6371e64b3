CREATE TABLE IF NOT EXISTS cambios_esquema (
    cambio_archivo varchar(100) NOT NULL,
    cambio_fecha   datetime     NOT NULL DEFAULT current_timestamp,
    PRIMARY KEY (cambio_archivo)
);
