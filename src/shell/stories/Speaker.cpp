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
// Of all in the battle whom this one leads, opponents last.
std::vector<const Color*> FindColors(Container& game, const std::string& gorvaldId)
{
    Scene* scene = game.Get<Scenes>().Find("SceneArena");
    if (!scene)
        return {};
    std::vector<const Color*> colors;
    for (const ArenaPlayerConfig& player : scene->Services().Get<ArenaConfig>().InitialPlayerConfigs) {
        const auto& gorvald = player.ArenaPlayerBehaviourConfig.PlayerItemLoadout.Gorvald;
        if (gorvald && gorvald->ResourceId == gorvaldId)
            colors.push_back(&player.Colors->ColorTexture);
    }
    return colors;
}
} // namespace

Speaker FindSpeaker(Container& game, const std::string& gorvaldId, bool isOnOurSide)
{
    const auto record = game.Get<Data::QvDataLibrary>().Gorvalds.TryGet(gorvaldId);
    const PictureTable& pictures = game.Get<ArenaAssetLibrary>().GorvaldIcons;
    const auto inBattle = isOnOurSide ? std::vector<const Color*>() : FindColors(game, gorvaldId);
    const Color& color = inBattle.empty()
                             ? game.Get<GameAssetsScriptable>().TeamColors.GenericHomeTeamColors.ColorTexture
                             : *inBattle.back();
    const std::string name = record ? Data::Text(record->Name()) : "";
    // Where both sides are led by the same one, the opponent speaks.
    return {inBattle.size() > 1 ? "The other " + name : name, pictures.TryGet(gorvaldId, color),
            pictures.TryGet(gorvaldId + "_cast", color)};
}
