#pragma once
#include "arena/views/IArenaCapturable.h"
#include "engine/container/Template.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

class ArenaAssetLibrary;
class ArenaBursts;
class Clock;
class IArenaMenus;

namespace QvSim
{
class ResourceGeyser;
class SimTeam;
} // namespace QvSim

// A resource site that slugs capture.
class ArenaResourceGeyser final : public Component, public IArenaCapturable, public IPressHandler
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void Update() override;
    void OnPointerPress(const PointerEvent& event) override;

    const QvSim::ResourceGeyser& Geyser() const { return *_geyser; }
    QvSim::EntityRef CapturableRef() const override;
    float CalculateScale() const;                // by its size; its extractor has it too
    void CapturedBy(const QvSim::SimTeam* team); // none: it was released
    void SetExtractor(bool hasOne);              // which hides the site; taps and drops still mean the geyser

private:
    float RingScale() const;
    void ShowOwner(const QvSim::SimTeam* team);

    Container* _services = nullptr;
    Clock* _clock = nullptr;
    ArenaBursts* _bursts = nullptr;
    ArenaAssetLibrary* _pictures = nullptr;
    IArenaMenus* _menus = nullptr; // may be missing
    const QvSim::ResourceGeyser* _geyser = nullptr;
    float _secondsToSpout = 0; // now and then
};
Template ArenaResourceGeyserTemplate();
