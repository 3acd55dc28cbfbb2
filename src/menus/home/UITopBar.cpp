#include "menus/home/UITopBar.h"

#include "base/Log.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "menus/options/Options.h"
#include "party/account/LocalSavePlayerInfoService.h"
#include "profile/ProfileNotifications.h"

void UITopBar::Inject(Container& services)
{
    auto& profile = services.Get<ILocalProfile>();
    services.Get<IReadOnlyOnlinePlayerInfo>()
        .Username()
        .Subscribe([this](const std::string& name) { TextPlayerName->Set(name); })
        .AddTo(*this);
    auto& changes = services.Get<ProfileNotifications>();
    changes.OnPlayerLevelChanged.Subscribe([this, &profile] { ShowProgress(profile); }).AddTo(*this);
    changes.OnXPChanged.Subscribe([this, &profile] { ShowProgress(profile); }).AddTo(*this);
    ShowProgress(profile);
}

void UITopBar::ShowProgress(const LocalProfile& profile)
{
    Log::Detail("_profile.PlayerXP: {0} LocalProfile.MAX_LEVEL: {1}", profile.PlayerXP(), LocalProfile::MaxLevel);
    TextLevel->Set("LVL " + std::to_string(profile.PlayerLevel()));
    if (profile.PlayerLevel() >= LocalProfile::MaxLevel) {
        TextXP->Set("MAX LEVEL");
        XPBar->FillAmount = 1;
        return;
    }
    const int next = profile.NextLevelXP();
    TextXP->Set(Format("{0} / {1}", profile.PlayerXP(), next));
    XPBar->FillAmount =
        next > 0 ? std::min(1.0f, static_cast<float>(profile.PlayerXP()) / static_cast<float>(next)) : 0;
}

UITopBar& AddTopBar(SceneObject& screen)
{
    SceneObject& bar = AddPanel(screen, "TopBar", {}, Sheet::Dark);
    bar.Rect()->Place(Anchor::UpperLeft, {Look::Margin, -Look::Margin + 4}, {372, 96});
    AddPicture(bar, "Star", "Pictures/hud/star", {}).Rect().Place(Anchor::Left, {16, 2}, {60, 60});
    Text& name = AddWords(bar, "Name", "", Look::TextSize, Look::Paper);
    name.Style.Alignment = TextAlignment::Left;
    name.Style.HasTags = false; // it is the player's own text
    name.Rect().Place(Anchor::UpperLeft, {88, -14}, {180, 34});
    Text& level = AddWords(bar, "Level", "", 22, Look::Gold);
    level.Rect().Place(Anchor::UpperRight, {-16, -14}, {84, 34});
    Image& xp = AddBar(bar, "XP", {142, 26}, Look::Gold);
    xp.Object().Parent()->Rect()->Place(Anchor::LowerLeft, {88, 18}, {142, 26});
    Text& numbers = AddWords(bar, "XPNumbers", "", 22, Look::Paper);
    numbers.Rect().Place(Anchor::LowerRight, {-14, 16}, {118, 30});
    bar.Add<Button>().OnPress.Subscribe([&bar] {
        PlaySound(bar, "click");
        ShowNameWindow(bar);
    });
    return bar.AddWith<UITopBar>([&](UITopBar& made) {
        made.TextPlayerName = &name;
        made.TextLevel = &level;
        made.TextXP = &numbers;
        made.XPBar = &xp;
    });
}
