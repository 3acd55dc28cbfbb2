#pragma once
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "reactive/Event.h"

#include <string>

class Clock;
class TextRenderer;

// A short text in the world that rises, fades and goes back to who lent it.
class SimpleTextFeedback final : public Component
{
public:
    TextRenderer* Words = nullptr; // set by the template

    Event<SimpleTextFeedback&> OnExpired;
    Vector3 Origin;         // from which it rises
    QvSim::Damage Damage;   // that it tells of so far; none for other texts
    std::uint64_t Area = 0; // whose power did that, by its global id: then it stands still
    float HalfOfName = 0;   // the width, of an enemy's power

    void Show(const std::string& words, float seconds); // from its origin

    void Inject(Container& services) override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    float _secondsLeft = 0; // 0 while it waits to be lent
};

Template SimpleTextFeedbackTemplate();
