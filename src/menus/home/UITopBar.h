#pragma once
#include "engine/scene/Component.h"
#include "profile/LocalProfile.h"

class Image;
class Text;

// Who plays: name, level and the way to the next one. The player's coins and gems stand beside it.
class UITopBar final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* TextPlayerName = nullptr; // set by the template, like what follows
    Text* TextLevel = nullptr;
    Text* TextXP = nullptr;
    Image* XPBar = nullptr;

    void Inject(Container& services) override;

private:
    void ShowProgress(const LocalProfile& profile);
};

UITopBar& AddTopBar(SceneObject& screen); // at its upper left
