#pragma once
#include "arena/views/PlainView.h"
#include "data/Damage.h"
#include "engine/container/Template.h"

namespace QvSim
{
class ResourceExtractor;
}
class ArenaResourceGeyser;

// What the owner of a geyser gets there. Made with the geyser's view.
class ArenaResourceExtractor final : public PlainView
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
    const QvSim::ResourceExtractor* _extractor = nullptr;
    Handle<ArenaResourceGeyser> _geyser;
};
Template ArenaResourceExtractorTemplate();
