#include "profile/ProfileInterface.h"

#include "profile/ApplyChanges.h"
#include "profile/saves/LocalSaveManager.h"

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
    _profile.Load(_items);
    // Whose items are all unknown to this version can fight, too.
    for (const auto category : {Data::ItemCategoryType::Unit, Data::ItemCategoryType::Gorvald})
        if (_profile.Inventory.AllItems(category).empty()) {
            _save.AddFirst(category);
            _profile.Load(_items);
        }
}

Task<ProfileInterface::Response> ProfileInterface::Run(Operation operation)
{
    if (const std::int32_t error = operation.Refuse ? operation.Refuse() : ProfileError::None)
        co_return GenerateFailedResponse(error);

    const Response response{.X = std::move(operation.Changes)};
    ApplyChanges(*response.X, _profile, _items, _analytics);
    if (operation.Also)
        operation.Also();
    const Task<bool> saved = _save.Save();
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
    ApplyChanges(response.X.value(), _profile, _items, _analytics);
    return _save.Save();
}

bool ProfileInterface::Owns(const ItemInstanceDefinition& item) const
{
    return _profile.Inventory.TryGetItemInstance(item.ItemCategory, item.InstanceId) != nullptr;
}

std::int32_t ProfileInterface::RefuseLoss(const std::vector<ItemInstanceDefinition>& items,
                                          const ItemInstanceDefinition* instead) const
{
    if (!std::ranges::all_of(items, [this](const ItemInstanceDefinition& item) { return Owns(item); }))
        return ProfileError::NotOwned;
    return _profile.CanFightWithout(items, instead) ? ProfileError::None : ProfileError::NoFighterLeft;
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

std::int32_t ProfileInterface::RefuseZonePrice(int price) const
{
    return RefusePayment(CurrencyType::Basic, price) == ProfileError::None ? ProfileError::None
                                                                           : ProfileError::CurrencyBelowZonePrice;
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
