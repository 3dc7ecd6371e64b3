#pragma once
#include <QString>

QString projectFolder();                         ///< where the sources lie
