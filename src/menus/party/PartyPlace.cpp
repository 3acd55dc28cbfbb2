#include "menus/party/PartyPlace.h"

#include "data/QvDataLibrary.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "look/parts/UIOpponentInfoPanel.h"
#include "online/messages/FixedText.h"
#include "party/lobby/MPLobbyService.h"
#include "schema/design_generated.h"

std::optional<PartyPlace> FindPartyPlace(const std::string& id, Container& services)
{
    const auto& library = services.Get<Data::QvDataLibrary>();
    const auto picture = [&services](const std::string& name) {
        return services.Get<Assets>().Get<Picture>("Pictures/places/" + name);
    };
    if (id.empty())
        return {};
    if (const auto island = library.Islands.TryGet(id))
        return PartyPlace{Data::Text(island->IslandName()), picture("islet_" + id.substr(id.find('_') + 1))};
    const auto cavern = library.WorldCaverns.TryGet(id);
    if (!cavern || !cavern->ZoneIds() || cavern->ZoneIds()->size() == 0)
        return {};
    return PartyPlace{Data::Text(cavern->CavernName()), picture(Data::Text(cavern->ZoneIds()->Get(0)))};
}

std::string NameOfHost(const Lobby& lobby)
{
    const LobbyEntry* told = lobby.Find(MPLobbyService::kLobbyOwnerData);
    const auto name = told ? FixedText<32>::Cut(told->Value) : std::nullopt;
    return name && !name->IsEmpty() ? UIOpponentInfoPanel::Shortened(name->Text()) : "Somebody";
}
