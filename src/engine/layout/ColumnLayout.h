#pragma once
#include "engine/layout/LineLayout.h"

// Children one below the other, from the top.
class ColumnLayout : public LineLayout
{
public:
    ColumnLayout() : LineLayout(1) {}
};
