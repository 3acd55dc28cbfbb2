#include "shell/stories/Speaker.h"

#include "arena/teams/ArenaTeamManager.h"
#include "data/QvDataLibrary.h"
#include "encounters/ArenaConfig.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scenes.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "schema/design_generated.h"

namespace
{
// Where both sides are led by the same one, the opponent speaks.
const Color* FindColor(Container& game, const std::string& gorvaldId)
{
    Scene* scene = game.Get<Scenes>().Find("SceneArena");
    if (!scene)
        return nullptr;
    const Color* color = nullptr;
    for (const ArenaPlayerConfig& player : scene->Services().Get<ArenaConfig>().InitialPlayerConfigs) {
        const auto& gorvald = player.ArenaPlayerBehaviourConfig.PlayerItemLoadout.Gorvald;
        if (gorvald && gorvald->ResourceId == gorvaldId)
            color = &player.Colors->ColorTexture;
    }
    return color;
}
} // namespace

Speaker FindSpeaker(Container& game, const std::string& gorvaldId, bool isOnOurSide)
{
    const auto record = game.Get<Data::QvDataLibrary>().Gorvalds.TryGet(gorvaldId);
    const PictureTable& pictures = game.Get<ArenaAssetLibrary>().GorvaldIcons;
    const Color* inBattle = isOnOurSide ? nullptr : FindColor(game, gorvaldId);
    const Color& color =
        inBattle ? *inBattle : game.Get<GameAssetsScriptable>().TeamColors.GenericHomeTeamColors.ColorTexture;
    return {record ? Data::Text(record->Name()) : "", pictures.TryGet(gorvaldId, color),
            pictures.TryGet(gorvaldId + "_cast", color)};
}
