#pragma once
#include "profile/saves/LocalSaveManager.h"
#include "reactive/ReactiveProperty.h"

// How other players see this one.
class IReadOnlyOnlinePlayerInfo
{
public:
    virtual ~IReadOnlyOnlinePlayerInfo() = default;
    virtual bool HasUsername() const = 0;
    virtual const ReadOnlyReactiveProperty<std::string>& Username() const = 0;
    virtual const ReadOnlyReactiveProperty<std::int32_t>* MPWins() const = 0; // null: nobody counts them yet
};

// Keeps the player's name in the save. Who has none gets one.
class LocalSavePlayerInfoService final : public IReadOnlyOnlinePlayerInfo
{
public:
    explicit LocalSavePlayerInfoService(LocalSaveManager& save);

    bool HasUsername() const override { return !_username.Value().empty(); }
    const ReadOnlyReactiveProperty<std::string>& Username() const override { return _username; }
    const ReadOnlyReactiveProperty<std::int32_t>* MPWins() const override { return nullptr; }
    // Takes the name as it is. Always true: names need not be unique.
    Task<bool> UpdateUsername(std::string newUsername);

private:
    LocalSaveManager& _saveManager;
    ReactiveProperty<std::string> _username;
};
