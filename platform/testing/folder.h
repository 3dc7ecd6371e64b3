#pragma once
#include <QString>

QString projectFolder();                         ///< the folder of the sources
