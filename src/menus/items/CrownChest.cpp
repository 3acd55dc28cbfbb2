#include "menus/items/CrownChest.h"

#include "cards/loot/UILootPanel.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"

namespace
{
constexpr Vector2 PanelSize{480, 300};
constexpr float CrownSize = 72;
} // namespace

void CrownChest::Inject(Container& services)
{
    _profile = &services.Get<ILocalProfile>();
    _operations = &services.Get<ProfileInterface>();
    _profile->ReactiveCrownChestProgress().Subscribe([this](int) { Refresh(); }).AddTo(*this);
    ClaimButton->RunOnPress([this] { return Claim(); });
}

void CrownChest::Refresh()
{
    const int wins = _profile->CrownChestProgress();
    for (std::size_t i = 0; i < Filled.size(); ++i)
        Filled[i]->SetActive(static_cast<int>(i) < wins);
    MagicFind->Set(std::to_string(_profile->CrownChestProgressMagicFind()) + "%");
    ClaimButton->Object().SetActive(wins >= WinsNeeded);
    ProgressionSection->SetActive(wins < WinsNeeded);
}

// When it fails, everything stays as it was, and the button can be pressed again.
Task<> CrownChest::Claim()
{
    const auto response = co_await Wait(_operations->ClaimCrownChest(_profile->CrownChestProgressMagicFind()), Token());
    if (response.Error <= ProfileError::None)
        ShowLootWindow(Object(), response.X.value_or(Profile::XResponseT()));
}

CrownChest& AddCrownChest(SceneObject& parent)
{
    SceneObject& made = parent.AddChild("CrownChest", [](SceneObject& panel) {
        panel.Rect()->SetSizeDelta(PanelSize);
        AddSheet(panel, "Sheet", "Pictures/panels/panel");
        auto& chest = panel.Add<CrownChest>();
        AddPicture(panel, "Chest", "Pictures/hud/chest", {}).Rect().Place(Anchor::UpperLeft, {28, -24}, {110, 110});
        Text& title = AddWords(panel, "Title", "Crown chest", 34);
        title.Rect().Place(Anchor::UpperLeft, {156, -32}, {296, 48});
        title.Style.Alignment = TextAlignment::Left;
        AddPicture(panel, "MagicFindSign", "Pictures/hud/stat_magicfind", {})
            .Rect()
            .Place(Anchor::UpperLeft, {156, -86}, {40, 40});
        chest.MagicFind = &AddWords(panel, "MagicFind", "", Look::ButtonSize);
        chest.MagicFind->Rect().Place(Anchor::UpperLeft, {204, -86}, {100, 40});
        chest.MagicFind->Style.Alignment = TextAlignment::Left;

        SceneObject& crowns = panel.AddChild("Crowns");
        crowns.Rect()->Place(Anchor::Lower, {0, 44}, {PanelSize.X - 64, CrownSize});
        chest.ProgressionSection = &crowns;
        for (int i = 0; i < CrownChest::WinsNeeded; ++i) {
            Image& empty = AddPicture(crowns, "Crown", "Pictures/hud/crown", {});
            empty.Tint = Look::Ink.WithAlpha(0.25f);
            empty.Rect().Place(Anchor::Left, {84.0f * static_cast<float>(i), 0}, {CrownSize, CrownSize});
            Image& filled = AddPicture(empty.Object(), "Filled", "Pictures/hud/crown", {});
            filled.Rect().Fill();
            chest.Filled.push_back(&filled.Object());
        }
        chest.ClaimButton = &AddButton(panel, "Claim", Plate::Green, {"Claim", "Pictures/hud/gift"});
        chest.ClaimButton->Rect().Place(Anchor::Lower, {0, 30}, {320, 100});
    });
    return *made.Get<CrownChest>();
}
