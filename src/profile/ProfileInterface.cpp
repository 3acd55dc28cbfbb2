#include "profile/ProfileInterface.h"

ProfileInterface::ProfileInterface(LocalProfile& profile, LocalSaveManager& save, const Data::QvDataLibrary& library,
                                   IProfileAnalytics& analytics, FrameWaits& frames)
    : _profile(profile),
      _save(save),
      _items(library),
      _rewards(profile, library),
      _analytics(analytics),
      _frames(frames)
{
}

void ProfileInterface::SetupProfile()
{
    Data::LocalSaveDataT& save = _save.Data();
    _profile.SetPlayerLevel(save.PlayerLevel);
    _profile.ReceivePlayerXP(0, save.PlayerXP);
    _profile.SetTutorialRewardQueue(save.TutorialRewardIndex);
    _profile.Inventory.SetCurrency(CurrencyType::Basic, save.BasicCurrency);
    _profile.Inventory.SetCurrency(CurrencyType::Premium, save.PremiumCurrency);
    _profile.SetCurrentCavernId(save.CurrentCavernId.value_or(""));
    _profile.SetCurrentIslandId(save.CurrentIslandId.value_or(""));
    _profile.SetCurrentRealmId(save.CurrentRealmId.value_or(""));

    const auto forEach = [](auto& list, auto function) {
        if (list)
            for (auto& element : *list)
                function(element);
    };
    if (save.Inventory)
        for (auto* items : {&save.Inventory->Buildings, &save.Inventory->Gorvalds, &save.Inventory->Units})
            forEach(*items, [&](Data::ItemInstanceDataT& item) { ShowItem(item, _profile.Inventory, _items); });
    // Whose items are all unknown to this version can fight, too.
    if (_profile.Inventory.AllSlugs().Count() == 0)
        ShowItem(_save.AddFirst(Data::ItemCategoryType::Unit), _profile.Inventory, _items);
    if (_profile.Inventory.AllGorvalds().Count() == 0)
        ShowItem(_save.AddFirst(Data::ItemCategoryType::Gorvald), _profile.Inventory, _items);

    forEach(save.UnlockedZoneIds, [this](const std::string& id) { _profile.UnlockWorldZone(id); });
    forEach(save.UnlockedCavernIds, [this](const std::string& id) { _profile.UnlockWorldCavern(id); });
    forEach(save.UnlockedIslandIds, [this](const std::string& id) { _profile.UnlockIsland(id); });
    forEach(save.UnvisitedCavernIds, [this](const std::string& id) { _profile.SetCavernUnvisited(id); });
    forEach(save.UnvisitedRealmIds, [this](const std::string& id) { _profile.SetRealmUnvisited(id); });
    if (save.WorldProgression) {
        forEach(save.WorldProgression->CavernDatas, [this](const Data::WorldProgressionCavernDataT& cavern) {
            _profile.SetCavernGrindCount(cavern.CavernId.value_or(""), cavern.GrindCount);
            _profile.SetCavernBossCount(cavern.CavernId.value_or(""), cavern.BossCount);
        });
        forEach(save.WorldProgression->ZoneDatas, [this](const Data::WorldProgressionZoneDataT& zone) {
            _profile.SetZoneGrindCount(zone.ZoneId.value_or(""), zone.GrindCount);
        });
    }
    if (save.CrownChestProgressMultiplayer)
        _profile.SetCrownChestProgressMultiplayer(*save.CrownChestProgressMultiplayer);
    forEach(save.CompletedNodeIds, [this](const std::string& id) { _profile.SetNodeIdCompleted(id); });
}

Task<ProfileInterface::Response> ProfileInterface::Run(Operation operation)
{
    if (const std::int32_t error = operation.Refuse ? operation.Refuse() : ProfileError::None)
        co_return GenerateFailedResponse(error);

    if (operation.Changes.XpReceived)
        for (Profile::XPlayerXPReceivedT& gain : *operation.Changes.XpReceived)
            gain = GenerateXPReceived(gain.XpReceived);
    if (operation.Before)
        operation.Before();
    const Response response{.X = std::move(operation.Changes)};
    const Task<bool> saved = HandleResponse(response);
    if (operation.After)
        operation.After();
    // Only now: a game that is killed meanwhile has lost nothing.
    co_await Outcome(_frames.Delay(operation.Milliseconds, DelayClock::Unscaled, _waiting.Token()));
    co_await saved;
    co_return response;
}

void ProfileInterface::FinishAll()
{
    _waiting.Cancel();
    _save.SaveAtOnce();
}

Task<bool> ProfileInterface::HandleResponse(const Response& response)
{
    ApplyChanges(response.X.value(), Parts());
    return _save.Save();
}

ProfileParts ProfileInterface::Parts()
{
    return {_save.Data(), _profile, _items, _analytics};
}

// One level at most, however much it is.
Profile::XPlayerXPReceivedT ProfileInterface::GenerateXPReceived(int amount) const
{
    const Data::LocalSaveDataT& save = _save.Data();
    Profile::XPlayerXPReceivedT gain{.XpReceived = amount, .NewXPTotal = save.PlayerXP + amount};
    if (_profile.PlayerLevel() < LocalProfile::MaxLevel && gain.NewXPTotal >= _profile.NextLevelXP())
        gain.NewLevel = save.PlayerLevel + 1;
    return gain;
}

bool ProfileInterface::Owns(const ItemInstanceDefinition& item) const
{
    return _profile.Inventory.TryGetItemInstance(item.ItemCategory, item.InstanceId) != nullptr;
}

std::int32_t ProfileInterface::RefusePayment(CurrencyType currency, int price) const
{
    return _profile.Inventory.GetCurrencyAmount(currency) < price ? ProfileError::NotEnoughCurrency
                                                                  : ProfileError::None;
}

// Nobody pays twice. To open again what is open, for nothing, does no harm.
std::int32_t ProfileInterface::RefuseUnlock(bool isUnlocked, int price) const
{
    return isUnlocked && price > 0 ? ProfileError::AlreadyOwned : RefusePayment(CurrencyType::Premium, price);
}

std::int32_t ProfileInterface::RefusePurchase(const std::vector<ItemInstanceDefinition>& items,
                                              const PurchasePrice& price) const
{
    for (const ItemInstanceDefinition& item : items) {
        if (item.ItemCategory == Data::ItemCategoryType::GorvaldAbility)
            return ProfileError::CannotBeOwned;
        if (Owns(item))
            return ProfileError::AlreadyOwned;
    }
    return RefusePayment(price.Currency, price.Cost);
}
