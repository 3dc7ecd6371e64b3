-- What somebody else has changed meanwhile is told of corrections, too.
UPDATE multileng SET multil_desc = 'El pedido ha cambiado mientras tanto. Vuelva a abrirlo.'
 WHERE multil_codigo = 11970 AND idi_pk = 1
 AND multil_desc = 'El pedido ha cambiado mientras tanto. Vuelva a abrirlo para ver lo que ya se ha recibido.';
UPDATE multileng SET multil_desc = 'The order has changed meanwhile. Open it again.'
 WHERE multil_codigo = 11970 AND idi_pk = 2
 AND multil_desc = 'The order has changed meanwhile. Open it again to see what has been received already.';
UPDATE multileng SET multil_desc = 'Otra caja ha cambiado, cobrado o devuelto algo de esta venta. Empiece de nuevo.'
 WHERE multil_codigo = 14001 AND idi_pk = 1
 AND multil_desc = 'Otra caja ha devuelto o cobrado algo de esta venta. Empiece la devolución de nuevo.';
UPDATE multileng SET multil_desc = 'Another till has changed this sale, or taken a payment or a return for it. Start again.'
 WHERE multil_codigo = 14001 AND idi_pk = 2
 AND multil_desc = 'Another till has taken a return or a payment for this sale. Start the return again.';
