#pragma once
#include "base/GameVersion.h"
#include "base/Text.h"
#include "engine/ui/Text.h"

// Writes into its object's text which game this is.
class UIAppVersion final : public Component
{
public:
    void Awake() override
    {
        Object().Get<Text>()->Set(Format("{0} {1}", GameVersion::Application, GameVersion::BuildNumber));
    }
};
