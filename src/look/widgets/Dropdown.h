#pragma once
#include "engine/ui/ValueWidget.h"

class Text;

// One choice out of a list that opens when it is pressed. The value is the index of the choice.
class Dropdown final : public ValueWidget<int>
{
public:
    Text* Shown = nullptr; // the label of the choice

    void Clear();
    void Add(std::string label);
    void Add(const std::vector<std::string>& labels);
    const std::vector<std::string>& Labels() const { return _labels; }
    std::string Label() const; // of the choice; empty when there is none

    void Open();
    void Close();
    bool IsOpen() const { return _list.Get() != nullptr; }

    void LateUpdate() override; // the list follows its button
    void OnDisable() override { Close(); }

private:
    int Allowed(int index) const override;
    void Show() override;
    void PlaceList(UIRect& list) const;
    void AddChoice(SceneObject& column, int index);

    std::vector<std::string> _labels;
    Handle<SceneObject> _list;
};
