#pragma once
#include "engine/scene/Component.h"

// Marks an object that holds what belongs to online play.
class MPServiceContainer final : public Component
{
};
