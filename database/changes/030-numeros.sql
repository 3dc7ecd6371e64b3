CREATE TABLE IF NOT EXISTS numeros (
    nume_alm int         NOT NULL,
    nume_que varchar(30) NOT NULL,
    nume_emp int         NOT NULL DEFAULT 0,
    nume_pk  int         NOT NULL,
    PRIMARY KEY (nume_alm, nume_que, nume_emp)
);
