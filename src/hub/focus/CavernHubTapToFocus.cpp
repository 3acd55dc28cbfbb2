#include "hub/focus/CavernHubTapToFocus.h"

#include "hub/focus/CavernHubFocusable.h"
#include "look/Build.h"
#include "stage/input/TouchBox.h"

void CavernHubTapToFocus::Inject(Container& /*services*/)
{
    _focusable = Object().Get<CavernHubFocusable>();
}

void CavernHubTapToFocus::OnPointerPress(const PointerEvent& event)
{
    if (event.Button == PointerButton::Left)
        Tap();
}

void CavernHubTapToFocus::Tap()
{
    PlaySound(Object(), "click");
    OnTapped.Publish();
    if (_focusable->IsFocused().Value() && !_focusable->LockFocusOnTap)
        _focusable->EndFocus();
    else
        _focusable->Focus();
}

CavernHubFocusable& AddTapFocusable(SceneObject& thing, float width, float height)
{
    auto& focusable = thing.Add<CavernHubFocusable>();
    thing.Add<CavernHubTapToFocus>();
    AddTouchBox(thing, width, height);
    return focusable;
}
