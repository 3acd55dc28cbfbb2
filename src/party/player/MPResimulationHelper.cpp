#include "party/player/MPResimulationHelper.h"

#include "base/Log.h"
#include "online/messages/Heard.h"
#include "party/player/PlayerCommunicatorDirectory.h"

#include <algorithm>

namespace
{
constexpr std::string_view NeverRecorded[] = {"player_state", "start_match"};
}

bool MPResimulationHelper::RecordCommands(const std::string& eventName, const std::string& json)
{
    if (!IsHost() || !IsOwnedByServer() || !RecordCommandsForResim ||
        std::ranges::find(NeverRecorded, eventName) != std::end(NeverRecorded))
        return false;
    const auto name = FixedText<64>::From(eventName);
    const auto body = FixedText<512>::From(json);
    if (!name || !body) {
        Log::Error(Format("An order is too long to be recorded: {0}", Heard{eventName}));
        return false;
    }
    Log::Detail("Recorded command: {0} {1}", Heard{eventName}, Heard{json});
    return _recordedCommandList.Add({*name, *body});
}

void MPResimulationHelper::NetworkListDebug(const ListChange<Network_RecordedCommand>& change) const
{
    Log::Detail("/// Network List Addition Host?:{0}-{1}: {2} / {3}", IsHost(), change.Index,
                Heard{change.Item.EventName.Text()}, Heard{change.Item.Json.Text()});
    Log::Detail("/// Network List Count: {0}", _recordedCommandList.Count());
}

void MPResimulationHelper::RecordPlayerLoadout(ClientId sender, std::int32_t number,
                                               const Network_PlayerLoadout& loadout)
{
    if (sender + 1 != static_cast<ClientId>(number)) {
        Log::Warning(Format("Client {0} sent a loadout of player {1}.", sender, number));
        return;
    }
    if (const auto held = _held.find(number); held != _held.end())
        held->second = loadout;
    else
        Keep(number, loadout);
}

void MPResimulationHelper::ReleaseLoadouts()
{
    for (const auto& [number, changed] : std::exchange(_held, {}))
        if (changed)
            Keep(number, *changed);
}

void MPResimulationHelper::Keep(std::int32_t number, const Network_PlayerLoadout& loadout)
{
    Network_PlayerLoadoutCache cache = _playerLoadoutCache.Value();
    std::erase_if(cache.PlayerLoadouts, [&](const Network_RecordedPlayerLoadout& recorded) {
        const std::int32_t player = recorded.NetworkPlayerNumber;
        const bool hasGone = !_directory.Find(player) && !_held.contains(player);
        return player == number || hasGone; // else strangers who look in fill the record, and a friend finds no room
    });
    cache.PlayerLoadouts.push_back({number, loadout});
    _playerLoadoutCache.Set(std::move(cache));
}

std::optional<Network_PlayerLoadout> MPResimulationHelper::TryGetCachedPlayerLoadout(std::int32_t number) const
{
    for (const Network_RecordedPlayerLoadout& recorded : _playerLoadoutCache.Value().PlayerLoadouts)
        if (recorded.NetworkPlayerNumber == number)
            return recorded.PlayerLoadout;
    return {};
}
