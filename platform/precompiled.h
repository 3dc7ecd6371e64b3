#pragma once
// What nearly every source needs, compiled once. Toolkit widgets stay out.
#include "datawindow/datastore.h"
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "windows/dialogs.h"
#include "windows/window.h"
#include <QDateTime>
#include <QHash>
#include <QList>
#include <QString>
#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <vector>
