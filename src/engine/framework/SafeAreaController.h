#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/UIRect.h"

class Screen;

// Keeps panels within the part of the screen that no notch or round corner covers.
class SafeAreaController final : public Component
{
public:
    std::vector<UIRect*> SafeAreaList; // set by the template; children of a rectangle that fills the screen

    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

private:
    void ShowSafeArea();

    Screen* _screen = nullptr;
    Rectangle _safeArea;
};
