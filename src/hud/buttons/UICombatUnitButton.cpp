#include "hud/buttons/UICombatUnitButton.h"

#include "arena/input/ArenaInputHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Text.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/parts/HudParts.h"
#include "hud/parts/ItemText.h"
#include "sim/kinds/ISimSlugInstanceData.h"

void UICombatUnitButton::Inject(Container& services)
{
    DragOutButton::Inject(services);
    _teams = &services.Get<ArenaTeamManager>();
    auto* input = &services.Get<ArenaInputHandler>();
    Orders = {
        .PickedUp = [input](Vector2 screen) { input->PickedUpSpawnSlugButton(screen); },
        .Dragged = [input](Vector2 screen) { input->DraggedSpawnSlugButton(screen); },
        .Stowed = [input] { input->StowedSpawnSlugButton(); },
        .Dropped = [this, input](Vector2 screen) { input->DroppedSpawnSlugButton(screen, SlugInstance); },
        .Canceled = [input] { input->CanceledSpawnSlugButton(); },
    };
}

void UICombatUnitButton::Refresh()
{
    ArenaPlayer* player = _teams->LocalPlayer.Value();
    const QvSim::SlugKindProgress* progress = player ? player->Player.TryGetProgress(*SlugInstance) : nullptr;
    if (!progress)
        return;
    const QvSim::UnitBuildState& training = progress->BuildState;
    const int most = training.MaxTrainSize;
    _count = player->Player.SlugPen.GetSlugCount(SlugInstance->ResourceId);

    ShowState(_count > 0);
    TextQueued->Set(Format("{0}/{1}", _count, most));
    UnitBuildMaxed->SetActive(_count > 0 && _count >= most);
    ProgressBarRoot->SetActive(most > 0);
    const float total = training.TotalSeconds().ToFloat();
    const float left = training.IsTraining && total > 0 ? training.SecondsRemaining().ToFloat() / total : 1;
    ProgressBar->FillAmount = 1 - left;
}

std::string UICombatUnitButton::Explain() const
{
    const std::string name = ItemText::NameOf(*SlugInstance);
    return _count > 0 ? Format("{0}: drag it onto the field", name) : Format("{0}: build its tower first", name);
}

UICombatUnitButton& AddCombatUnitButton(SceneObject& row, const QvSim::ISimSlugInstanceData& slug, const Color& owner)
{
    SceneObject& object = row.AddChild(slug.ResourceId, [&](SceneObject& card) {
        card.Rect()->SetSizeDelta(HudLook::Card);
        Image& sheet = AddSheet(card, "Sheet", "Pictures/panels/card");
        sheet.TakesHits = true;
        Image& art = AddPicture(card, "Art", FindPicture(card, "SlugIcons/" + slug.ResourceId, owner), {});
        art.Rect().Place(Anchor::Upper, {0, -6}, {84, 84});

        SceneObject& training = card.AddChild("Training");
        training.Rect()->Place(Anchor::Lower, {0, 42}, {78, 14});
        AddSheet(training, "Back", "Pictures/panels/health_back");
        Image& bar = AddSheet(training, "Bar", "Pictures/panels/health_fill");
        bar.Rect().Fill(3);
        bar.Tint = Color::Hex(0x6fd08c);
        bar.Fill = Image::Filling::Along;

        Text& count = AddWords(card, "Count", "", 26);
        count.Rect().Place(Anchor::Lower, {0, 12}, {80, 30});
        Image& full = AddPicture(card, "Full", "Pictures/hud/check", {});
        full.Rect().Place(Anchor::UpperRight, {8, 8}, {36, 36});

        card.AddWith<UICombatUnitButton>([&](UICombatUnitButton& button) {
            button.SlugInstance = &slug;
            button.Art = &art;
            button.TextQueued = &count;
            button.UnitBuildMaxed = &full.Object();
            button.ProgressBarRoot = &training;
            button.ProgressBar = &bar;
        });
    });
    return *object.Get<UICombatUnitButton>();
}
