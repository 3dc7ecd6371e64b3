#pragma once
#include "zoqarticulos/labels/nvo_etiquetas.h"

/// Prints labels. Asks where on the sheet the first one goes, and for the model where none is given:
///     printLabels({.lista = {{.art_pk = articulo, .cantidad = 3}}, .modelo = ETIQUETA_NORMAL});
/// For a single article with 0 labels the user is also asked how many, and of which size.
void printLabels(str_etiquetas que);
