#include "data/forms/IdList.h"
#include "profile/ProfileInterface.h"
#include "profile/saves/LocalSaveManager.h"
#include "schema/design_generated.h"

using Response = ProfileInterface::Response;

namespace
{
constexpr double ZoneMilliseconds = 100;
} // namespace

Task<Response> ProfileInterface::UnlockIsland(const std::string& islandId, int price)
{
    Operation operation{
        .Changes = {.WorldIslandUnlocked = {{{.IslandId = islandId}}}},
        .Refuse = [=, this] { return RefuseUnlock(_profile.HasUnlockedIsland(islandId), price); },
        .Also = [=, this] { _profile.SetCurrentIslandId(islandId); },
    };
    if (price > 0)
        operation.Changes.CurrencyPremiumSpent = {{.Amount = price}};
    return Run(std::move(operation));
}

Task<Response> ProfileInterface::UnlockCavern(const std::string& cavernId, int price)
{
    return Run({
        .Changes = {.CurrencyPremiumSpent = {{{.Amount = price}}}, .WorldCavernUnlocked = {{{.CavernId = cavernId}}}},
        .Refuse = [=, this] { return RefuseUnlock(_profile.HasUnlockedWorldCavern(cavernId), price); },
        .Also = [=, this] { _profile.SetCurrentCavernId(cavernId); },
    });
}

// Realms are listed among the caverns.
Task<Response> ProfileInterface::UnlockRealm(const std::string& realmId, int price)
{
    return Run({
        .Changes = {.CurrencyPremiumSpent = {{{.Amount = price}}}, .WorldCavernUnlocked = {{{.CavernId = realmId}}}},
        .Refuse = [=, this] { return RefuseUnlock(_profile.HasUnlockedWorldCavern(realmId), price); },
        .Also = [=, this] { _profile.SetCurrentRealmId(realmId); },
    });
}

Task<Response> ProfileInterface::UnlockWorldZone(const Data::WorldZoneData& zone)
{
    const std::string zoneId = Data::Text(zone.ZoneId());
    const int price = zone.CurrencyToUnlock();
    return Run({
        .Changes = {.CurrencyBasicSpent = {{{.Amount = price}}}, .WorldZonesUnlocked = {{{.ZoneId = zoneId}}}},
        .Milliseconds = ZoneMilliseconds,
        .Refuse =
            [=, this] {
                if (price > 0 && _profile.HasUnlockedWorldZone(zoneId))
                    return ProfileError::AlreadyOwned;
                return RefuseZonePrice(price);
            },
    });
}

// It costs nothing, but who could not open it again can't lock it.
Task<Response> ProfileInterface::LockWorldZone(const Data::WorldZoneData& zone)
{
    return Run({
        .Changes = {.WorldZonesLocked = {{{.ZoneId = Data::Text(zone.ZoneId())}}}},
        .Milliseconds = ZoneMilliseconds,
        .Refuse = [price = zone.CurrencyToUnlock(), this] { return RefuseZonePrice(price); },
    });
}

Task<Response> ProfileInterface::UnlockWorldZone(const Data::LevelSetupData&)
{
    return CompletedTask(Response());
}
Task<Response> ProfileInterface::LockWorldZone(const Data::LevelSetupData&)
{
    return CompletedTask(Response());
}

Task<Response> ProfileInterface::CompleteNode(const std::string& nodeId)
{
    return Run({.Changes = {.NodeCompleted = {{{.NodeId = nodeId}}}}});
}

Task<Response> ProfileInterface::ResetNode(const std::string& nodeId)
{
    return Run({.Changes = {.NodeReset = {{{.NodeId = nodeId}}}}});
}

void ProfileInterface::IncrementTutorialRewardIndex()
{
    using Step = Profile::XTutorialRewardQueueIncrementedT;
    Run({.Changes = {.TutorialRewardQueueIncremented = {{Step()}}}}).Forget();
}

Task<bool> ProfileInterface::SetCurrentCavernId(const std::string& cavernId)
{
    _profile.SetCurrentCavernId(cavernId);
    return _save.Save();
}

Task<bool> ProfileInterface::SetCurrentRealmId(const std::string& realmId)
{
    _profile.SetCurrentRealmId(realmId);
    return _save.Save();
}

void ProfileInterface::SetCavernVisited(const std::string& cavernId)
{
    if (!_profile.IsUnvisitedCavernId(cavernId))
        return;
    _profile.SetCavernVisited(cavernId);
    _save.Save().Forget();
}

void ProfileInterface::SetRealmVisited(const std::string& realmId)
{
    if (!_profile.IsUnvisitedRealmId(realmId))
        return;
    _profile.SetRealmVisited(realmId);
    _save.Save().Forget();
}

void ProfileInterface::SetNoShowTooltip(const std::string& tooltipId)
{
    if (Data::Contains(_save.Data().NoShowTooltips, tooltipId))
        return;
    Data::AddOnce(_save.Data().NoShowTooltips, tooltipId);
    _save.Save().Forget();
}
