#pragma once
// Headers that nearly every test needs, compiled once.
#include "precompiled.h"
#include "testing/testing.h"
#include <gtest/gtest.h>
