-- Who changes a rate also hears how what was sold at the old one gets into the books.
UPDATE multileng SET multil_desc = concat(multil_desc, '~n~nPara llevar a contabilidad lo que se vendió con el IVA de antes, añada otro tipo con ese IVA y sus cuentas.')
 WHERE multil_codigo = 15712 AND idi_pk = 1
 AND multil_desc = 'Estas familias siguen con el IVA de antes. Elija en cada una el nuevo:~n~n%1';
UPDATE multileng SET multil_desc = concat(multil_desc, '~n~nTo take what was sold at the old VAT to accounting, add another type with that VAT and its accounts.')
 WHERE multil_codigo = 15712 AND idi_pk = 2
 AND multil_desc = 'These categories still have the old VAT. Choose the new one in each of them:~n~n%1';
