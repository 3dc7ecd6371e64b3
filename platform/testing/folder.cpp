/*
 * The folder is fixed when compiling, by the macro PROJECT_FOLDER.
 */
#include "testing/folder.h"

QString projectFolder() { return QStringLiteral(PROJECT_FOLDER); }
