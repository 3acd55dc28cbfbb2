#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/Handle.h"
#include "sim/components/Destructible.h"

#include <string>

class BarRenderer;
class SpriteRenderer;
namespace QvSim
{
class OwnerInfo;
}

// A picture with a shadow, its owner's tint and a health bar: how a thing looks before it has a look of its own.
class PlainView : public Component
{
public:
    void Inject(Container& services) override { _services = &services; }

    void Show(const std::string& picture, float height, const QvSim::OwnerInfo& owner);
    void ShowHealth(const QvSim::Destructible& body);

private:
    Container* _services = nullptr;
    Handle<SpriteRenderer> _sprite;
    Handle<BarRenderer> _bar;
};
