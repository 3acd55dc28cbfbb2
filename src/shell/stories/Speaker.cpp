/*
 * Finds the name and the two pictures with which somebody appears in a story. FindSpeaker first
 * looks for him among the players of a running battle, then among the opponents of the level that
 * the story precedes, and takes the team colour from what it finds. Both pictures are then looked
 * up by his id and that colour. Somebody on the player's side skips both searches and gets the
 * home colour.
 */
#include "shell/stories/Speaker.h"

#include "arena/teams/ArenaTeamManager.h"
#include "data/QvDataLibrary.h"
#include "encounters/ArenaConfig.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scenes.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "schema/design_generated.h"

#include <algorithm>

namespace
{
// Of all in the battle whom this one leads, opponents last.
std::vector<const Color*> FindColors(Container& game, const std::string& gorvaldId)
{
    Scene* scene = game.Get<Scenes>().Find("SceneArena");
    if (!scene)
        return {};
    // The pointers lead into the battle's own configuration, so they are for use at once and not
    // for keeping.
    std::vector<const Color*> colors;
    for (const ArenaPlayerConfig& player : scene->Services().Get<ArenaConfig>().InitialPlayerConfigs) {
        const auto& gorvald = player.ArenaPlayerBehaviourConfig.PlayerItemLoadout.Gorvald;
        if (gorvald && gorvald->ResourceId == gorvaldId)
            colors.push_back(&player.Colors->ColorTexture);
    }
    return colors;
}

// Whether he leads the other team in the level that the story comes before.
bool IsNextOpponent(const Data::QvDataLibrary& library, const std::string& gorvaldId, const std::string& story)
{
    // Without a story no level is looked at. Otherwise one level is enough that has this story on
    // entering and a team led by him.
    return !story.empty() && std::ranges::any_of(library.Levels.AllDataValues(), [&](const auto& level) {
        const auto team = library.LoadoutRecipes.TryGet(Data::Text(level->AiLoadoutId()));
        return Data::Text(level->DialogueOnEnteringId()) == story && team && team->Gorvald() &&
               Data::Text(team->Gorvald()->ResId()) == gorvaldId;
    });
}
} // namespace

Speaker FindSpeaker(Container& game, const std::string& gorvaldId, const std::string& story, bool isOnOurSide)
{
    const auto& library = game.Get<Data::QvDataLibrary>();
    const auto record = library.Gorvalds.TryGet(gorvaldId);
    const PictureTable& pictures = game.Get<ArenaAssetLibrary>().GorvaldIcons;
    const auto inBattle = isOnOurSide ? std::vector<const Color*>() : FindColors(game, gorvaldId);
    const auto& teams = game.Get<GameAssetsScriptable>().TeamColors;
    const bool isOpponent = !isOnOurSide && IsNextOpponent(library, gorvaldId, story);
    // The last colour found is the opponent's if he leads both sides. Outside a battle the away
    // colour needs a matching level, and home is what remains.
    const Color& color = !inBattle.empty() ? *inBattle.back()
                         : isOpponent      ? teams.GenericAwayTeamColors.ColorTexture
                                           : teams.GenericHomeTeamColors.ColorTexture;
    // An id without a record gives an empty name, not a failure.
    const std::string name = record ? Data::Text(record->Name()) : "";
    // Where both sides are led by the same one, the opponent speaks.
    return {inBattle.size() > 1 ? "The other " + name : name, pictures.TryGet(gorvaldId, color),
            pictures.TryGet(gorvaldId + "_cast", color)};
}
