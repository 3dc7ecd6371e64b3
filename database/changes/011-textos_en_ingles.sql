UPDATE multileng SET multil_desc = 'ON ACCOUNT' WHERE multil_codigo = 12404 AND idi_pk = 2 AND multil_desc = 'PART PAYMENT';
UPDATE multileng SET multil_desc = 'Takings' WHERE multil_codigo = 10698 AND idi_pk = 2 AND multil_desc = 'Final cash';
UPDATE multileng SET multil_desc = 'Sizes and colours in use' WHERE multil_codigo = 11840 AND idi_pk = 2 AND multil_desc = 'New sizes / colours';
UPDATE multileng SET multil_desc = 'Only items below their minimum' WHERE multil_codigo = 11885 AND idi_pk = 2 AND multil_desc = 'Show items that are out of stock.';
