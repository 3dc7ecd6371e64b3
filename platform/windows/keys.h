#pragma once

/// Keys by their codes: a letter (Ñ too) or digit is its capital character.
enum class Key : int {
    None = 0, Backspace = 8, Tab = 9, Enter = 13, Shift = 16, Ctrl = 17, Alt = 18, Esc = 27, Space = 32, PageUp = 33, PageDown = 34,
        End = 35, Home = 36,
    Left = 37, Up = 38, Right = 39, Down = 40, Insert = 45, Delete = 46,
    D0 = 48, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    A = 65, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Pad0 = 96, Pad1, Pad2, Pad3, Pad4, Pad5, Pad6, Pad7, Pad8, Pad9, PadMultiply = 106, PadPlus = 107, PadMinus = 109, PadDecimal = 110,
    PadDivide = 111, F1 = 112, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    Plus = 187, Comma = 188, Minus = 189, Period = 190, Slash = 191
};

/// Shift and Ctrl: compare for equality, since 3 means both.
enum class Modifiers : int { None = 0, Shift = 1, Ctrl = 2, ShiftCtrl = 3 };

bool isDown(Key key);                            ///< whether a key is down now, outside of events too
