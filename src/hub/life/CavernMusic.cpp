#include "hub/life/CavernMusic.h"

#include "engine/container/Container.h"
#include "engine/sound/BackgroundMusicRequest.h"
#include "engine/sound/MusicDatabase.h"
#include "hub/focus/CavernHubFocusManager.h"
#include "hub/focus/CavernHubFocusable.h"
#include "hub/zones/CavernHubZone.h"
#include "schema/design_generated.h"

void CavernMusic::Inject(Container& services)
{
    services.Get<CavernHubFocusManager>()
        .FocusedObject()
        .Subscribe([this, &music = services.Get<MusicDatabase>()](const CavernHubFocusable* focused) {
            const auto* zone = focused ? focused->Object().Get<CavernHubZone>() : nullptr;
            Request->Object().SetActive(false);
            if (!zone || zone->IsLocked())
                return;
            Request->Clip = music.GetClip(Data::Text(zone->Zone->CavernId()));
            Request->Object().SetActive(true);
        })
        .AddTo(*this);
}
