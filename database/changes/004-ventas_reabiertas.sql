CREATE TABLE IF NOT EXISTS ventas_reabiertas (
    reab_pk  int NOT NULL,
    reab_alm int NOT NULL,
    PRIMARY KEY (reab_pk, reab_alm)
);
