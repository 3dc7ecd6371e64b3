ALTER TABLE dp_dirpostal ADD COLUMN IF NOT EXISTS dp_poblacion varchar(100) AFTER cp_pk;
UPDATE dp_dirpostal JOIN cp USING (cp_pk) SET dp_poblacion = cp_municipio WHERE dp_poblacion IS NULL;
