#pragma once

/// A text of the program by its number in database/texts.tsv, with its Spanish words for the reader of the code: the compiler drops them,
/// and a test compares them.
///     showNotice({11301, "Las ventas elegidas son de clientes distintos."});
/// It is also what a service answers: none when everything is done, otherwise the text that says why not.
///     if (const Mensaje aviso = venta->f_reimprimir(vendida)) showWarning(aviso);
struct Mensaje {
    int numero = 0;                                                // 0: none
    constexpr Mensaje() = default;
    constexpr Mensaje(long texto) : numero(int(texto)) {}          // from a number that somebody has handed on
    consteval Mensaje(long texto, const char *) : numero(int(texto)) {}
    constexpr explicit operator bool() const { return numero != 0; }
    constexpr explicit operator int() const { return numero; }     // what a service answers can be a save's reason, too
    constexpr bool operator==(const Mensaje &) const = default;
};

/// The number alone, as the answer of a service:
///     inline constexpr int SIN_CAJA = numeroDe(247, "No hay ninguna caja abierta. Abra la caja para poder vender.");
consteval int numeroDe(int numero, const char *) { return numero; }
