-- What the look-ups and the calendars offer.
CREATE TABLE IF NOT EXISTS festivos (
    fecha   date    NOT NULL,
    parcial tinyint NOT NULL DEFAULT 1,
    PRIMARY KEY (fecha)
);

CREATE TABLE IF NOT EXISTS transportes (
    trans_pk        int         NOT NULL,
    trans_matricula varchar(20),
    trans_nombre    varchar(60),
    PRIMARY KEY (trans_pk)
);

CREATE TABLE IF NOT EXISTS observaciones (
    observaciones_pk   int          NOT NULL,
    observaciones_desc varchar(255),
    PRIMARY KEY (observaciones_pk)
);
