#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

// A button that stands for a map.
class UIChooseMapButton final : public Component
{
public:
    ::Button* Button = nullptr; // set by the template, like the next one
    Text* Words = nullptr;
    std::string MapId;

    Event<const UIChooseMapButton&> OnPressed;

    void Configure(const std::string& mapId)
    {
        MapId = mapId;
        Words->Set(mapId);
    }

    void Awake() override
    {
        Button->OnPress.Subscribe([this] { OnPressed.Publish(*this); });
    }
};
