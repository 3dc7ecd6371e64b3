-- Tax numbers and telephones with their country have 11 characters and more.
ALTER TABLE clientes MODIFY cli_cif varchar(14), MODIFY cli_telefono varchar(16), MODIFY cli_fax varchar(16);
ALTER TABLE proveedores MODIFY pro_cif varchar(14), MODIFY pro_telefono varchar(16), MODIFY pro_fax varchar(16);
ALTER TABLE empresa MODIFY emp_cif varchar(14);
ALTER TABLE bancos MODIFY banco_telefono varchar(16), MODIFY banco_fax varchar(16);
ALTER TABLE usuarios MODIFY usu_telefono varchar(16);
