#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

#include <set>

// Opens the links of the text on its object, `<link="https://…">words</link>`, and colours them.
class RichTextLinkOpener final : public Component, public IPressHandler, public IHoverHandler
{
public:
    // As in a text's own tags.
    std::string NormalColor = "#7db8ff";
    std::string HoverColor = "#c4dfff";
    std::string ClickedColor = "#b79cff";
    std::function<bool(const std::string&)> Open; // the browser, unless the template says otherwise

    void Start() override;
    void OnPointerPress(const PointerEvent& event) override;
    void OnPointerEnter(const PointerEvent& event) override;
    void OnPointerExit(const PointerEvent& event) override;

private:
    void ShowColors();
    const std::string& ColorOf(int link) const;

    std::string _plain; // the text without our colours
    std::string _shown;
    std::set<int> _clicked;
    int _hovered = -1;
};
