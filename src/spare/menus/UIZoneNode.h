#pragma once
#include "engine/ui/Button.h"

#include <string>

// Marks a zone on a map.
class UIZoneNode final : public Component
{
public:
    std::string ZoneId; // set by the template, like the next one
    ::Button* Button = nullptr;
};
