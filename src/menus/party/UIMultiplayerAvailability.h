#pragma once
#include "engine/scene/Component.h"

class Image;
class ObservableMultiplayerStatus;
class Text;

// A chip that says whether one can play with others now.
class UIMultiplayerAvailableStatusPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* TextStatus = nullptr; // set by the template, like what follows
    Image* ImageBG = nullptr;
    ObservableMultiplayerStatus* Status = nullptr;

    void Inject(Container& services) override;
};

// Tells in large letters why one can't, and when one will.
class UIMultiplayerUnavailableStatusPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* TextDescrip = nullptr; // set by the template, like what follows
    Text* TextTime = nullptr;
    ObservableMultiplayerStatus* Status = nullptr;

    void Inject(Container& services) override;
};

// Shows the one or the other, and with the first what is of use only then.
class UIMultiplayerAvailabilityController final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* SmallStatusPanel = nullptr; // set by the template, like what follows
    SceneObject* UnavailableStatusPanel = nullptr;
    SceneObject* LoadoutPanel = nullptr;
    ObservableMultiplayerStatus* Status = nullptr;

    void Inject(Container& services) override;
};

UIMultiplayerAvailableStatusPanel& AddAvailableStatusPanel(SceneObject& parent, ObservableMultiplayerStatus& status);
UIMultiplayerUnavailableStatusPanel& AddUnavailableStatusPanel(SceneObject& parent,
                                                               ObservableMultiplayerStatus& status);
