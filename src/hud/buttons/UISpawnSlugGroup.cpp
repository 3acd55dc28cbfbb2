#include "hud/buttons/UISpawnSlugGroup.h"

#include "arena/battle/ArenaController.h"
#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/input/Input.h"
#include "engine/layout/Layout.h"
#include "engine/ui/Button.h"
#include "hud/buttons/OptionCard.h"
#include "hud/buttons/UICombatUnitButton.h"
#include "hud/buttons/UITrainSlugButton.h"
#include "hud/plates/FieldRoom.h"
#include "hud/plates/TouchedBeside.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/layout/UIFlexibleColumnLayoutGroup.h"
#include "sim/entities/UnitTower.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

using namespace QvSim;

namespace
{
constexpr int MostInARow = 6;
constexpr float Spacing = 8;
} // namespace

void UISpawnSlugGroup::Inject(Container& services)
{
    _input = &services.Get<Input>();
    _teams = &services.Get<ArenaTeamManager>();
    _pictures = &services.Get<ArenaAssetLibrary>();
    _world = &services.Get<SimWorld>();
    services.Get<FieldRoom>().AddPlate(Rect());
    services.Get<ArenaController>().UpdateAppearance().Subscribe([this] { Refresh(); }).AddTo(*this);
}

void UISpawnSlugGroup::Open(const UICombatUnitButton& card)
{
    _card = &card;
    Object().SetActive(true);
    ShowTowers();
}

void UISpawnSlugGroup::Update()
{
    if (IsTouchedBeside(*_input, {&Rect(), &_card->Rect()}) || _card->HoverState != HoverStateType::Idle)
        Object().SetActive(false);
}

void UISpawnSlugGroup::Refresh()
{
    if (Object().IsActive() && FindTowers(*_card->SlugInstance) != _towers)
        ShowTowers();
}

std::vector<EntityRef> UISpawnSlugGroup::FindTowers(const ISimSlugInstanceData& slug) const
{
    std::vector<EntityRef> towers;
    for (const UnitTower& tower : _world->Querier->Bases.GetUnitTowers(_teams->LocalPlayer.Value()->PlayerNumber()))
        if (tower.ResId() == slug.ResourceId)
            towers.push_back(tower.Ref);
    return towers;
}

void UISpawnSlugGroup::ShowTowers()
{
    for (std::size_t count = Object().Children().size(); count > 0; --count)
        Object().Children()[count - 1]->Destroy();
    const Color& owner = _teams->LocalPlayerConfig()->Colors->ColorTexture;
    _towers = FindTowers(*_card->SlugInstance);
    for (std::size_t i = 0; i < _towers.size(); ++i)
        AddTrainSlugButton(Object(), *_world->Get<UnitTower>(_towers[i]), owner,
                           _towers.size() > 1 ? static_cast<int>(i) + 1 : 0);
    if (_towers.empty()) {
        const PicturePtr missing = _pictures->SlugTowers.TryGet(_card->SlugInstance->ResourceId, owner);
        AddOptionCard(Object(), {.Name = "Placeholder", .Picture = missing, .Label = "No tower yet"})
            .SetInteractable(false);
    }
    PlaceAboveCard();
}

void UISpawnSlugGroup::PlaceAboveCard()
{
    auto& columns = *Object().Get<UIFlexibleColumnLayoutGroup>();
    columns.Columns = std::clamp(static_cast<int>(_towers.size()), 1, MostInARow);
    const float cardWidth = Object().Children().front()->Rect()->Size().X;
    Rect().SetWidth(static_cast<float>(columns.Columns) * (cardWidth + Spacing) - Spacing);
    const UIRect& row = *_card->Object().Parent()->Rect(); // which begins at the same edge as this
    const float middle = _card->Object().LocalPosition().X + _card->Rect().Area().Center().X - row.Area().X;
    const float left = middle - cardWidth / 2;
    Rect().SetAnchoredPosition({std::max(left, 0.0f), Look::Card.Y + 8});
    Layout::RebuildNow(Object());
}

UISpawnSlugGroup& AddSpawnSlugGroup(SceneObject& canvas)
{
    SceneObject& object = canvas.AddChild("Train");
    object.Rect()->Place(Anchor::LowerLeft, {}, {});
    auto& columns = object.Add<UIFlexibleColumnLayoutGroup>();
    columns.HorizontalSpacing = Spacing;
    columns.VerticalSpacing = 3 * Spacing; // for the prices
    UISpawnSlugGroup& group = object.Add<UISpawnSlugGroup>();
    object.SetActive(false);
    return group;
}
