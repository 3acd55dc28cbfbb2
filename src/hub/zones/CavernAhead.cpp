#include "hub/zones/CavernAhead.h"

#include "engine/container/Container.h"
#include "hub/focus/CavernHubFocusManager.h"
#include "hub/focus/CavernHubFocusable.h"
#include "hub/zones/CavernHubZone.h"
#include "look/Build.h"
#include "schema/design_generated.h"

void CavernAhead::Inject(Container& services)
{
    services.Get<CavernHubFocusManager>()
        .FocusedObject()
        .Subscribe([this](const CavernHubFocusable* focused) {
            const auto* zone = focused ? focused->Object().Get<CavernHubZone>() : nullptr;
            const bool isOpen = zone && !zone->IsLocked();
            _inside =
                isOpen ? FindPicture(Object(), "Pictures/caverns/" + Data::Text(zone->Zone->CavernId())) : nullptr;
        })
        .AddTo(*this);
}

void CavernAhead::Draw(DrawList& list, const Rectangle& area)
{
    if (!_inside)
        return;
    const Vector2 size = _inside->Size();
    const float scale = std::max(area.Width / size.X, area.Height / size.Y);
    list.DrawPart(*_inside, Rectangle::Around(area.Center(), size * scale), {0, 0}, {0.01f, 0.01f}, Colors::Clear);
}
