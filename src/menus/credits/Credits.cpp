#include "menus/credits/Credits.h"

#include "base/Clock.h"
#include "base/Json.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Screen.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "look/Build.h"
#include "menus/credits/CreditsList.h"

#include <stdexcept>

namespace
{
constexpr std::size_t GreatestLength = 1 << 20;
Handle<Credits> TheOpenOne;
} // namespace

void Credits::Inject(Container& services)
{
    if (TheOpenOne)
        return Object().Destroy();
    TheOpenOne = *this;
    _modalUI = &services.Get<ModalUI>();
    _clock = &services.Get<Clock>();
    auto& screen = services.Get<Screen>();
    screen.OnFocus.Subscribe([this](bool hasFocus) { _onPause = !hasFocus; }).AddTo(*this);
    screen.OnPause.Subscribe([this](bool isAway) { _onPause = isAway; }).AddTo(*this);
}

void Credits::OnEnable()
{
    Scroll->SetPosition({0, 1});
    _modalUI->AddToModalList(*this);
}

void Credits::LateUpdate()
{
    if (_onPause)
        return;
    if (_delay < ScrollDelayInSeconds) {
        _delay += _clock->FrameTime();
        return;
    }
    const float height = Scroll->Content->Rect()->Size().Y;
    if (height > 0)
        Scroll->SetPosition({0, std::max(0.0f, Scroll->Position().Y - ScrollSpeed / height * _clock->FrameTime())});
}

void Credits::DismissFromEscape()
{
    if (_modalUI->IsTopModal(*this))
        DismissModal();
}

void Credits::DismissModal()
{
    Object().Destroy();
}

void Credits::OnDestroy()
{
    if (_modalUI)
        _modalUI->RemoveFromModalList(*this);
}

static void BuildCredits(SceneObject& object)
{
    object.NeedRect().Fill();
    Image& night = AddPicture(object, "Night", PicturePtr(), {});
    night.Tint = Look::Ink;
    night.TakesHits = true;
    night.Rect().Fill();

    ScrollArea& scroll = AddScrollArea(object, "Scroll");
    scroll.Rect().SetAnchors(Anchor::Lower, Anchor::Upper).SetSizeDelta({CreditsWidth, 0});
    scroll.Content->Get<ColumnLayout>()->Align = Anchor::Upper;
    const auto text = object.Services().Get<Assets>().Get<std::string>("Credits");
    const auto list = ReadJson<CreditsList>(text ? *text : "", GreatestLength);
    if (!list)
        throw std::runtime_error("The credits can't be read: " + list.Why());
    AddCredits(*scroll.Content, *list);

    auto& credits = object.Add<Credits>();
    credits.Scroll = &scroll;
    AddBackButton(object, [&credits] { credits.DismissModal(); });
}

Template CreditsTemplate()
{
    return {"Credits", BuildCredits};
}
