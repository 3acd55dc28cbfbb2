#pragma once
#include "engine/framework/SafeAreaConfig.h"
#include "engine/scene/Component.h"
#include "engine/ui/UIRect.h"

class Screen;

// Keeps panels within the part of the screen that no notch or round corner covers.
class SafeAreaController final : public Component
{
public:
    std::vector<UIRect*> SafeAreaList; // set by the template; children of a rectangle that fills the screen
    std::optional<SafeAreaConfig> Config;

    void Inject(Container& services) override;
    void Awake() override;
    void Update() override;

    void ShowSafeArea();   // that of the screen
    void UpdateSafeArea(); // looks what the screen says, and lays nothing out
    void UpdateSafeArea(const Rectangle& safeArea, Vector2 screenSize);

private:
    Screen* _screen = nullptr;
    Rectangle _safeArea;
};
