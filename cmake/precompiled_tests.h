// What every test uses.
#pragma once
#include "precompiled.h"

#include <gtest/gtest.h>
