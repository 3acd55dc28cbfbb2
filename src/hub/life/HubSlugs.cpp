#include "hub/life/HubSlugs.h"

#include "engine/container/Container.h"
#include "engine/framework/SharedActiveToggler.h"
#include "hub/life/CavernHubSlug.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "profile/LocalProfile.h"
#include "stage/input/TouchBox.h"
#include "stage/places/Place.h"
#include "stage/places/Stroller.h"

#include <algorithm>
#include <map>
#include <ranges>

namespace
{
constexpr std::size_t MostSlugs = 12;
constexpr float SpeedAtHome = 0.25f; // of that in battle
} // namespace

std::vector<std::shared_ptr<SlugItemInstance>> ChooseHubSlugs(const LocalProfile& profile)
{
    const auto rank = [](const auto& slug) {
        return std::tie(slug->ItemDef.ItemLevel, slug->ItemDef.ItemRarity, slug->ItemDef.InstanceId);
    };
    std::map<std::string_view, std::shared_ptr<SlugItemInstance>> strongest; // of each kind
    for (const auto& slug : profile.Inventory.AllSlugs())
        if (auto& best = strongest[slug->ResourceId]; !best || rank(best) < rank(slug))
            best = slug;
    std::vector<std::shared_ptr<SlugItemInstance>> slugs;
    std::ranges::copy(strongest | std::views::values, std::back_inserter(slugs));
    std::ranges::sort(slugs, std::ranges::greater(), rank);
    slugs.resize(std::min(slugs.size(), MostSlugs));
    return slugs;
}

void SpawnSlugs(Place& hub)
{
    Container& services = hub.Object().Services();
    const TeamColor& colors = services.Get<GameAssetsScriptable>().TeamColors.GenericHomeTeamColors;
    for (const auto& slug : ChooseHubSlugs(services.Get<ILocalProfile>())) {
        if (!services.Get<ArenaAssetLibrary>().SlugIcons.TryGet(slug->ResourceId))
            continue;
        const float size = slug->SizeScale.ToFloat();
        const float speed = slug->SelfStats.MoveSpeed.CombinedValue().ToFloat() * SpeedAtHome;
        SceneObject& object = Stroller::AddTo(hub, {slug->ResourceId, &colors, size, speed}).Object();
        object.Add<SharedActiveToggler>();
        object.AddWith<CavernHubSlug>([&slug](CavernHubSlug& made) { made.Kind = slug->ResourceId; });
        AddTouchBox(object, 0.9f * size, 0.9f * size);
    }
}
