#pragma once
#include "profile/saves/LocalSaveManager.h"

class IReadOnlyOnlineCredentials
{
public:
    virtual ~IReadOnlyOnlineCredentials() = default;
    virtual std::optional<std::string> CustomLoginID() const = 0;
    virtual std::optional<std::string> PlatformPlayerID() const = 0;
};

class IMutableOnlineCredentials
{
public:
    virtual ~IMutableOnlineCredentials() = default;
    virtual void SetCredentials(const std::string& platformPlayerID, const std::string& customLoginID) = 0;
};

// The ids of an online account, for a hosted provider that gives some. They are in the save, and no secrets.
class GameOnlineCredsSave final : public IReadOnlyOnlineCredentials, public IMutableOnlineCredentials
{
public:
    explicit GameOnlineCredsSave(LocalSaveManager& save) : _save(save) {}

    std::optional<std::string> CustomLoginID() const override { return Account().CustomLoginId; }
    std::optional<std::string> PlatformPlayerID() const override { return Account().PlayerId; }
    void SetCredentials(const std::string& platformPlayerID, const std::string& customLoginID) override
    {
        _save.Data().OnlineAccount = {platformPlayerID, customLoginID};
        _save.Save().Forget();
    }

private:
    Data::OnlineAccountDataT Account() const { return _save.Data().OnlineAccount.value_or(Data::OnlineAccountDataT()); }

    LocalSaveManager& _save;
};
