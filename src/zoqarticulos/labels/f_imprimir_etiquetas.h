#pragma once
#include "zoqarticulos/labels/nvo_etiquetas.h"

/// Asks for the model where none is given, and where on the sheet the first label goes, and prints them:
///     printLabels({.lista = {{.art_pk = articulo, .cantidad = 3}}, .modelo = ETIQUETA_NORMAL});
/// A single article with 0 labels: the user also says how many, and of which size.
void printLabels(str_etiquetas que);
