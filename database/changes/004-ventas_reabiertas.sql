CREATE TABLE IF NOT EXISTS ventas_reabiertas (
    ven_pk    int NOT NULL,
    venca_alm int NOT NULL,
    PRIMARY KEY (ven_pk, venca_alm)
);
