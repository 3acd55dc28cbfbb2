#pragma once
#include "engine/layout/LineLayout.h"

// Children side by side, from the left.
class RowLayout : public LineLayout
{
public:
    RowLayout() : LineLayout(0) {}
};
