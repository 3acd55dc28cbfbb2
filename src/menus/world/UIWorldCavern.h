#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "reactive/Event.h"
#include "reactive/Task.h"

class Button;
class Image;
class Text;

// A cavern on the map: the player can go there, or buy it, or has to wait.
class UIWorldCavern final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr Vector2 Size{352, 190};

    Data::Record<Data::WorldCavernData> Cavern; // set by the template, like what follows
    Button* EnterButton = nullptr;
    Button* BuyButton = nullptr;
    Text* State = nullptr; // where the player is, or that it is locked
    Image* BackgroundImage = nullptr;
    SceneObject* UnvisitedEffects = nullptr;

    Event<> OnUnlocked;

    void Inject(Container& services) override;

private:
    void ShowState();
    void AskToBuy();
    Task<> SetCurrentCavern();

    Container* _services = nullptr;
};

UIWorldCavern& AddUIWorldCavern(SceneObject& row, Data::Record<Data::WorldCavernData> cavern);
