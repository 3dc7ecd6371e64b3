UPDATE multileng SET multil_desc = 'The customer pays nothing. Do you want to let %2 owe %1 €?'
 WHERE multil_codigo = 422 AND idi_pk = 2 AND multil_desc = 'The customer pays nothing. Do you want to leave %1 € unpaid by %2?';
UPDATE multileng SET multil_desc = 'Counted'
 WHERE multil_codigo = 10552 AND idi_pk = 2 AND multil_desc = 'Actual stock';
UPDATE multileng SET multil_desc = 'Received in all'
 WHERE multil_codigo = 10569 AND idi_pk = 2 AND multil_desc = 'Past stock';
UPDATE multileng SET multil_desc = 'Stocktake'
 WHERE multil_codigo = 10584 AND idi_pk = 2 AND multil_desc = 'STOCKTAKE';
UPDATE multileng SET multil_desc = 'Write-off list'
 WHERE multil_codigo = 10585 AND idi_pk = 2 AND multil_desc = 'LIST OF WRITTEN-OFF ITEMS SOLD';
UPDATE multileng SET multil_desc = 'Best-selling items'
 WHERE multil_codigo = 10587 AND idi_pk = 2 AND multil_desc = 'LIST OF BEST-SELLING ITEMS';
UPDATE multileng SET multil_desc = 'List price'
 WHERE multil_codigo = 10639 AND idi_pk = 2 AND multil_desc = 'Actual price';
UPDATE multileng SET multil_desc = 'Ledger account'
 WHERE multil_codigo = 10771 AND idi_pk = 2 AND multil_desc = 'Tax account';
UPDATE multileng SET multil_desc = 'Net amount'
 WHERE multil_codigo = 10783 AND idi_pk = 2 AND multil_desc = 'Gross amount';
UPDATE multileng SET multil_desc = 'Output VAT account'
 WHERE multil_codigo = 10816 AND idi_pk = 2 AND multil_desc = 'Accrued VAT account';
UPDATE multileng SET multil_desc = 'Output VAT, surch.'
 WHERE multil_codigo = 10817 AND idi_pk = 2 AND multil_desc = 'Output VAT account';
UPDATE multileng SET multil_desc = 'Net'
 WHERE multil_codigo = 10913 AND idi_pk = 2 AND multil_desc = 'Gross';
UPDATE multileng SET multil_desc = 'Exported?'
 WHERE multil_codigo = 10948 AND idi_pk = 2 AND multil_desc = 'Export. ?';
UPDATE multileng SET multil_desc = 'Net total'
 WHERE multil_codigo = 11146 AND idi_pk = 2 AND multil_desc = 'Gross total';
UPDATE multileng SET multil_desc = '× full sheet'
 WHERE multil_codigo = 11561 AND idi_pk = 2 AND multil_desc = 'full sheets';
UPDATE multileng SET multil_desc = '× single label'
 WHERE multil_codigo = 11562 AND idi_pk = 2 AND multil_desc = 'single labels';
UPDATE multileng SET multil_desc = 'Design'
 WHERE multil_codigo = 11566 AND idi_pk = 2 AND multil_desc = 'Designer of';
UPDATE multileng SET multil_desc = 'The current barcode is %1.~nDo you want to change the barcode of %2 to %3?'
 WHERE multil_codigo = 11605 AND idi_pk = 2 AND multil_desc = 'The current barcode is %1.~nDo you want to change the one of %2 to %3?';
UPDATE multileng SET multil_desc = 'Total net amount'
 WHERE multil_codigo = 11897 AND idi_pk = 2 AND multil_desc = 'Total taxable base';
UPDATE multileng SET multil_desc = 'Payment '
 WHERE multil_codigo = 11942 AND idi_pk = 2 AND multil_desc = 'º payment';
UPDATE multileng SET multil_desc = 'First choose the files of the accounting export in the settings.'
 WHERE multil_codigo = 12225 AND idi_pk = 2 AND multil_desc = 'First choose the files of the accounting export in the configuration.';
UPDATE multileng SET multil_desc = 'Running the query...'
 WHERE multil_codigo = 13400 AND idi_pk = 2 AND multil_desc = 'Asking the database...';
UPDATE multileng SET multil_desc = 'The field “%1” is in several tables. Write the name of its table and a dot in front of it.'
 WHERE multil_codigo = 13408 AND idi_pk = 2 AND multil_desc = 'The field “%1” is in several tables. Write the name of its table and a point in front of it.';
UPDATE multileng SET multil_desc = '“%1” holds passwords and can''t be queried.'
 WHERE multil_codigo = 13412 AND idi_pk = 2 AND multil_desc = '“%1” holds passwords and can''t be asked.';
UPDATE multileng SET multil_desc = 'The query adds up and shows other fields as well. Do you want one row for each %1?'
 WHERE multil_codigo = 13418 AND idi_pk = 2 AND multil_desc = 'The query adds up and shows other fields as well. Do you want a row for each %1?';
UPDATE multileng SET multil_desc = 'Another till has taken a return or a payment for this sale. Start the return again.'
 WHERE multil_codigo = 14001 AND idi_pk = 2 AND multil_desc = 'Another till has taken back or been paid something of this sale. Begin the return again.';
UPDATE multileng SET multil_desc = 'Everything from sale %1 has already been returned'
 WHERE multil_codigo = 14002 AND idi_pk = 2 AND multil_desc = 'Everything of sale %1 has come back already';
UPDATE multileng SET multil_desc = '%1 € of this sale is still unpaid. The return comes off that first.'
 WHERE multil_codigo = 14003 AND idi_pk = 2 AND multil_desc = '%1 € are left to pay of this sale. The return lowers them first.';
UPDATE multileng SET multil_desc = 'It has been invoiced and is a payment, or part of it has been returned: its customer can''t be changed.'
 WHERE multil_codigo = 14004 AND idi_pk = 2 AND multil_desc = 'It is invoiced and a payment, or something of it has come back: it keeps its customer.';
UPDATE multileng SET multil_desc = 'The difference is owed on the customer''s document.'
 WHERE multil_codigo = 14025 AND idi_pk = 2 AND multil_desc = 'The difference is owed on his document.';
UPDATE multileng SET multil_desc = 'The difference is credited to the customer on the document.'
 WHERE multil_codigo = 14026 AND idi_pk = 2 AND multil_desc = 'The difference is credited to him on his document.';
UPDATE multileng SET multil_desc = 'Do you really want to cancel reserved sale no. %1~nof customer %2?~n~n%3 € will be refunded.'
 WHERE multil_codigo = 14027 AND idi_pk = 2 AND multil_desc = 'Do you really want to cancel reserved sale no. %1~nof customer %2?~n~n%3 € are given back.';
UPDATE multileng SET multil_desc = 'Refunded: %1 €'
 WHERE multil_codigo = 14029 AND idi_pk = 2 AND multil_desc = 'Paid out: %1 €';
UPDATE multileng SET multil_desc = 'Enter or double click: take payment for the chosen sale'
 WHERE multil_codigo = 14050 AND idi_pk = 2 AND multil_desc = 'Enter or double click: take up the chosen sale';
UPDATE multileng SET multil_desc = '%1 € is still outstanding and you have entered %2 €. Do you want to record %2 € anyway?'
 WHERE multil_codigo = 14052 AND idi_pk = 2 AND multil_desc = '%1 € are left to settle and you have typed %2 €. Do you want to record %2 € anyway?';
UPDATE multileng SET multil_desc = 'There is no delivery note to invoice in the list.'
 WHERE multil_codigo = 14053 AND idi_pk = 2 AND multil_desc = 'The list holds no delivery note to invoice.';
UPDATE multileng SET multil_desc = 'This sale has a delivery note or an invoice. It can''t be reopened.'
 WHERE multil_codigo = 14100 AND idi_pk = 2 AND multil_desc = 'This ticket has a delivery note or an invoice. It can''t be reopened.';
UPDATE multileng SET multil_desc = 'Cancel the sale at %1? It comes to %2.'
 WHERE multil_codigo = 14103 AND idi_pk = 2 AND multil_desc = 'Cancel the ticket of %1? It is %2.';
UPDATE multileng SET multil_desc = 'Nobody would be able to open “Users” afterwards. First give access to somebody else who works here.'
 WHERE multil_codigo = 14275 AND idi_pk = 2 AND multil_desc = 'Nobody could open "Users" afterwards. First somebody else who works here has to be able to.';
UPDATE multileng SET multil_desc = 'Stock of size'
 WHERE multil_codigo = 14305 AND idi_pk = 2 AND multil_desc = 'Size stock';
UPDATE multileng SET multil_desc = 'The size''s code does not fit on %1 labels. They will have the item''s own barcode, if there is one. Do you want to print them?'
 WHERE multil_codigo = 14306 AND idi_pk = 2 AND multil_desc = 'The code of the size has no room on %1 labels. They carry the item''s own barcode, if it has one. Do you want to print them?';
UPDATE multileng SET multil_desc = 'Lines that can''t be imported: %1. They lack a code, a name, a price or an existing category, or are cut off. You can see them in the error log.'
 WHERE multil_codigo = 14401 AND idi_pk = 2 AND multil_desc = 'Lines that can''t be imported: %1. They lack a code, a name, a price or a family that exists, or are cut off. You can see them in the error log.';
UPDATE multileng SET multil_desc = '%1 sales that had been paid have been reopened. Their money is in the drawer, but not in the totals.~n~nDo you want to close the till anyway?'
 WHERE multil_codigo = 14600 AND idi_pk = 2 AND multil_desc = '%1 tickets that had been paid are open again. Their money is in the drawer, but in no total.~n~nDo you want to close the till anyway?';
UPDATE multileng SET multil_desc = 'Please keep this receipt for any complaint'
 WHERE multil_codigo = 14603 AND idi_pk = 2 AND multil_desc = 'Keep this receipt for any complaint';
UPDATE multileng SET multil_desc = 'Is %2 taking the goods and owing %1 €?'
 WHERE multil_codigo = 14606 AND idi_pk = 2 AND multil_desc = 'Does %2 take the goods and owe %1 €?';
UPDATE multileng SET multil_desc = 'Item %2 has barcode %1, too. Scanning it will sell one of the two.~n~nDo you want to save it anyway?'
 WHERE multil_codigo = 14608 AND idi_pk = 2 AND multil_desc = 'Article %2 has barcode %1, too. A scan will sell one of them.~n~nDo you want to save it anyway?';
UPDATE multileng SET multil_desc = '% surch. on'
 WHERE multil_codigo = 14613 AND idi_pk = 2 AND multil_desc = '% surcharge on';
UPDATE multileng SET multil_desc = '% surch.'
 WHERE multil_codigo = 14614 AND idi_pk = 2 AND multil_desc = '% surcharge';
UPDATE multileng SET multil_desc = 'It has already gone to accounting, so its customer can''t be changed. Take it back as a return and sell it again to the other customer.'
 WHERE multil_codigo = 15500 AND idi_pk = 2 AND multil_desc = 'It is in the accounts already and keeps its customer. Take it back and sell it anew to the other one.';
