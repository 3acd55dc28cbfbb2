#pragma once
#include "engine/ui/UIRect.h"

#include <functional>
#include <string>

class Button;
class Dropdown;
class Text;
class UICheckboxButton;
class UIFlexibleColumnLayoutGroup;

// The developers' menus are built in code: a panel scrolls through containers, and a container arranges buttons,
// toggles and headings in columns.
class DebugUIOptionPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    UIRect* Root = nullptr; // set by the template

    void AddContainer(SceneObject& container) { container.SetParent(&Root->Object()); }
};
DebugUIOptionPanel& AddDebugUIOptionPanel(SceneObject& parent, const std::string& name);

class DebugUIProceduralOptionsContainer final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr float RowHeight = 88;

    UIRect* ButtonContainer = nullptr; // set by the template, like the next one
    UIFlexibleColumnLayoutGroup* Layout = nullptr;

    void SetColumns(int numColumns);
    Button& AddButton(const std::string& text, std::function<void()> action);
    UICheckboxButton& AddToggle(const std::string& text, bool initialValue, std::function<void(bool)> action = {});
    Dropdown& AddChoice(const std::string& text); // whoever uses it fills it
    Text& AddSectionTextDivider(const std::string& text);

private:
    template <class Control>
    Control& Added(Control& control)
    {
        control.Rect().SetHeight(RowHeight);
        FitRows();
        return control;
    }
    void FitRows();
};
DebugUIProceduralOptionsContainer& AddDebugUIProceduralOptionsContainer(DebugUIOptionPanel& panel);
