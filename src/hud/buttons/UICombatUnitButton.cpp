#include "hud/buttons/UICombatUnitButton.h"

#include "arena/battle/FixUtil.h"
#include "arena/input/ArenaInputHandler.h"
#include "arena/input/DropTargetManager.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Text.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "hud/buttons/UISpawnSlugGroup.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/parts/KindName.h"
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
        .Dropped =
            [this, input](Vector2 screen) {
                return input->DroppedSpawnSlugButton(screen, SlugInstance) && _count > 0; // else none set out
            },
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
    // Of those that were called back, more can wait than their towers would train.
    TextQueued->Set(_count < most ? Format("{0}/{1}", _count, most) : std::to_string(_count));
    UnitBuildMaxed->SetActive(_count > 0 && _count >= most);
    ProgressBarRoot->SetActive(most > 0);
    ProgressBar->FillAmount =
        training.IsTraining ? FixUtil::ShareDone(training.TotalSeconds(), training.SecondsRemaining()) : 0;
}

std::string UICombatUnitButton::Explain() const
{
    const char* words = _count > 0                                 ? "{0}: drag it onto the field"
                        : Group->FindTowers(*SlugInstance).empty() ? "{0}: build its tower first"
                                                                   : "{0}: none ready yet";
    return Format(words, NameOf(*SlugInstance));
}

std::string UICombatUnitButton::ExplainDrop(Vector2 /*screen*/) const
{
    return CanUse() ? ArenaSlugSpawnTargetManager::WhyNot : Explain();
}

ItemInBattle UICombatUnitButton::About() const
{
    return AsTrained(*SlugInstance, _teams->LocalPlayer.Value()->Player);
}

void UICombatUnitButton::OnPointerPress(const PointerEvent& event)
{
    Group->Open(*this);
    DragOutButton::OnPointerPress(event); // which is told above that
}

UICombatUnitButton& AddCombatUnitButton(SceneObject& row, const QvSim::ISimSlugInstanceData& slug, const Color& owner,
                                        UISpawnSlugGroup& group)
{
    SceneObject& object = row.AddChild(slug.ResourceId, [&](SceneObject& card) {
        card.Rect()->SetSizeDelta(Look::Card);
        Image& sheet = AddSheet(card, "Sheet", "Pictures/panels/card");
        sheet.TakesHits = true;
        const auto& icons = card.Services().Get<ArenaAssetLibrary>().SlugIcons;
        Image& art = AddPicture(card, "Art", icons.TryGet(slug.ResourceId, owner), {});
        art.Rect().Place(Anchor::Upper, {0, -6}, {84, 84});

        Image& bar = AddCardBar(card);
        Text& count = AddWords(card, "Count", "", 26);
        count.Rect().Place(Anchor::Lower, {0, 12}, {80, 30});
        Image& full = AddPicture(card, "Full", "Pictures/hud/check", {});
        full.Rect().Place(Anchor::UpperRight, {8, 8}, {36, 36});

        card.AddWith<UICombatUnitButton>([&](UICombatUnitButton& button) {
            button.SlugInstance = &slug;
            button.Group = &group;
            button.Art = &art;
            button.TextQueued = &count;
            button.UnitBuildMaxed = &full.Object();
            button.ProgressBarRoot = bar.Object().Parent();
            button.ProgressBar = &bar;
        });
    });
    return *object.Get<UICombatUnitButton>();
}
