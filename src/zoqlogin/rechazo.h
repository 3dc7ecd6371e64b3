#pragma once

/// Why the user whom nvologin->verify() gave can't work here: a text, or 0.
long f_rechazo(long pl_usuario);
