#pragma once
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/scene/Component.h"

class ArenaAssetLibrary;
class ArenaEffects;
class ArenaFeedback;
class ArenaResourceGeyser;
class ArenaTeamManager;
class ArenaUnitHealthBar;
class ITextFeedback;
class ResourceExtractorRig;
namespace QvSim
{
class ResourceExtractor;
}

// What the owner of a geyser gets there. Made with the geyser's view.
class ArenaResourceExtractor final : public Component
{
public:
    void Inject(Container& services) override;
    void Awake() override;

    const QvSim::ResourceExtractor& Extractor() const { return *_extractor; }
    void FinishConstruction();
    void OnHealthChanged(const QvSim::Damage& damage);
    void GenerateResources(int amount);
    void StartDestroy(); // plays its end and destroys itself

private:
    void StartDrilling();

    Container* _services = nullptr;
    ArenaAssetLibrary* _pictures = nullptr;
    ArenaTeamManager* _teams = nullptr;
    ITextFeedback* _texts = nullptr; // may be missing
    const ArenaEffects* _effects = nullptr;
    ArenaFeedback* _feedback = nullptr;
    ResourceExtractorRig* _rig = nullptr; // these are parts of the same template
    ArenaUnitHealthBar* _healthBar = nullptr;
    const QvSim::ResourceExtractor* _extractor = nullptr;
    Handle<ArenaResourceGeyser> _geyser;
};
Template ArenaResourceExtractorTemplate();
