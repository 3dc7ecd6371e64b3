#pragma once

/// A text of the program by its number in database/texts.tsv, with its Spanish words for the reader of the code: the compiler drops them,
/// and a test compares them.
///     showNotice({11301, "Las ventas elegidas son de clientes distintos."});
struct Mensaje {
    long numero;
    constexpr Mensaje(long texto) : numero(texto) {}               // from a number that a service has answered
    consteval Mensaje(long texto, const char *) : numero(texto) {}
};

/// The number alone, as the answer of a service:
///     inline constexpr int SIN_CAJA = mensaje(247, "No hay ninguna caja abierta. Abra la caja para poder vender.");
consteval int mensaje(int numero, const char *) { return numero; }
