#pragma once
#include "zoqventas/nvo_ventas.h"

/// Prints what the customer takes home: the document made of the sale, his voucher, and the receipt, which opens the drawer. Says what
/// couldn't be printed.
void f_imprimir_venta(const str_venta &vendida, const str_guardada &guardada, bool con_ticket = true);
