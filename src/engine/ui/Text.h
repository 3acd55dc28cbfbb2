#pragma once
#include "engine/layout/LayoutElement.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"

class Camera;

// Words on a canvas. Understands the tags of TextLayout.
class Text final : public Graphic, public ILayoutElement
{
public:
    TextStyle Style;            // its alignment is the horizontal one
    float VerticalAlign = 0.5f; // 0 stands at the lower edge, 1 at the upper one
    bool Wraps = true;          // breaks lines at the width of the rectangle
    bool Shrinks = false;       // one line, with smaller letters where the width is scarce

    const std::string& Get() const { return _text; }
    void Set(std::string text);
    Vector2 Size() const { return Lines().Size(); } // of the words as they are set now

    // The words marked with <link="where">: where each leads, and the number of the one seen at the pixels, or -1.
    const std::vector<std::string>& Links() const { return Lines().Links(); }
    int LinkAt(Vector2 pixels, const Camera* camera = nullptr) const;

    void Inject(Container& services) override;
    void Draw(DrawList& list, const Rectangle& area) override;
    float MinSize(int axis) const override { return Shrinks && axis == 0 ? 0.0f : -1.0f; }
    float PreferredSize(int axis) const override;

private:
    const TextLayout& Lines() const;
    Vector2 UpperLeft(const Rectangle& area) const; // of the lines

    struct SetLines {
        TextLayout Lines;
        TextStyle Style;
        float Width = -1;
        bool IsOld = true;
        const TextLayout& For(Fonts* fonts, const std::string& text, const TextStyle& style, float width);
    };

    Fonts* _fonts = nullptr;
    std::string _text;
    mutable SetLines _shown;
    mutable SetLines _unbroken; // tells the width it would like to have
};
