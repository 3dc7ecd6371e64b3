-- Invoices and credit notes of a company may have got the same numbers. Its credit notes begin with R- from now on: a plain R may have been
-- used before.
UPDATE empresa SET emp_abo_pre = left(concat('R-', ifnull(emp_abo_pre, '')), 10)
 WHERE trim(ifnull(emp_abo_pre, '')) = trim(ifnull(emp_fact_pre, '')) AND trim(ifnull(emp_abo_suf, '')) = trim(ifnull(emp_fact_suf, ''));
