#include "spare/engine/RichTextLinkOpener.h"

#include "engine/input/OpenLink.h"
#include "engine/ui/Text.h"

void RichTextLinkOpener::Start()
{
    Object().Get<Text>()->TakesHits = true;
    ShowColors();
}

void RichTextLinkOpener::OnPointerPress(const PointerEvent& event)
{
    const Text& text = *Object().Get<Text>();
    const int link = text.LinkAt(event.Position, event.Camera);
    if (link < 0)
        return;
    const std::string address = text.Links()[static_cast<std::size_t>(link)];
    _clicked.insert(link);
    _hovered = -1;
    ShowColors();
    if (Open)
        Open(address);
    else
        OpenLink(address);
}

void RichTextLinkOpener::OnPointerEnter(const PointerEvent& event)
{
    _hovered = Object().Get<Text>()->LinkAt(event.Position, event.Camera);
    ShowColors();
}

void RichTextLinkOpener::OnPointerExit(const PointerEvent&)
{
    _hovered = -1;
    ShowColors();
}

void RichTextLinkOpener::ShowColors()
{
    Text& text = *Object().Get<Text>();
    if (text.Get() != _shown) { // somebody has set another one
        _plain = text.Get();
        _clicked.clear();
    }
    _shown.clear();
    std::size_t done = 0;
    for (int link = 0;; ++link) {
        const std::size_t tag = _plain.find("<link=", done);
        const std::size_t words = _plain.find('>', tag);
        const std::size_t end = _plain.find("</link>", words);
        if (tag == std::string::npos || words == std::string::npos || end == std::string::npos)
            break;
        _shown += _plain.substr(done, words + 1 - done);
        _shown += "<color=" + ColorOf(link) + ">" + _plain.substr(words + 1, end - words - 1) + "</color>";
        done = end;
    }
    _shown += _plain.substr(done);
    text.Set(_shown);
}

const std::string& RichTextLinkOpener::ColorOf(int link) const
{
    if (link == _hovered)
        return HoverColor;
    return _clicked.contains(link) ? ClickedColor : NormalColor;
}
