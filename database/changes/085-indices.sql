ALTER TABLE ventas_cab ADD INDEX IF NOT EXISTS conceptos (tipov_pk, cli_pk, venca_fecha);
ALTER TABLE clientes ADD INDEX IF NOT EXISTS cli_cuenta (cli_cuenta);
