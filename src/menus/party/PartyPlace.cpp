#include "menus/party/PartyPlace.h"

#include "data/IsletName.h"
#include "data/QvDataLibrary.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "look/parts/UIOpponentInfoPanel.h"
#include "menus/world/UIWorldCavern.h"
#include "online/messages/FixedText.h"
#include "party/lobby/MPLobbyService.h"
#include "schema/design_generated.h"

std::optional<PartyPlace> FindPartyPlace(const std::string& id, Container& services)
{
    const auto& library = services.Get<Data::QvDataLibrary>();
    auto& assets = services.Get<Assets>();
    if (id.empty())
        return {};
    if (const auto island = library.Islands.TryGet(id))
        return PartyPlace{Data::Text(island->IslandName()),
                          assets.Get<Picture>("Pictures/places/" + Data::IsletOf(id))};
    const auto cavern = library.WorldCaverns.TryGet(id);
    const PicturePtr door = cavern ? FirstDoorOf(*cavern, assets) : nullptr;
    return door ? std::optional(PartyPlace{Data::Text(cavern->CavernName()), door}) : std::nullopt;
}

std::string NameOfHost(const Lobby& lobby)
{
    const LobbyEntry* told = lobby.Find(MPLobbyService::kLobbyOwnerData);
    const auto name = told ? FixedText<32>::Cut(told->Value) : std::nullopt;
    return name && !name->IsEmpty() ? UIOpponentInfoPanel::Shortened(name->Text()) : "Somebody";
}
