#include "menus/party/PlayerFigure.h"

#include "cards/ItemTile.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "look/Build.h"
#include "look/teams/TeamColorScriptable.h"
#include "party/match/MPArenaConfig.h"
#include "profile/LoadoutManager.h"

PicturePtr FindPlayerFigure(const SceneObject& near, const std::string& gorvaldId, int playerNumber)
{
    if (gorvaldId.empty())
        return nullptr;
    return FindItemPicture(near, Data::ItemCategoryType::Gorvald, gorvaldId,
                           ColorsInParty(playerNumber, near.Services()).ColorTexture);
}

void OwnFigure::Inject(Container& services)
{
    services.Get<LoadoutManager>()
        .CurrentPlayerLoadout
        .Subscribe([this](const std::shared_ptr<PlayerItemLoadout>& loadout) {
            const bool hasGorvald = loadout && loadout->Gorvald;
            Portrait->Picture = hasGorvald ? FindPlayerFigure(Object(), loadout->Gorvald->ResourceId, 1) : nullptr;
            Portrait->SetEnabled(hasGorvald);
        })
        .AddTo(*this);
}

OwnFigure& AddOwnFigure(SceneObject& parent)
{
    Image& portrait = AddPicture(parent, "Own", PicturePtr(), {});
    return portrait.Object().AddWith<OwnFigure>([&](OwnFigure& made) { made.Portrait = &portrait; });
}
