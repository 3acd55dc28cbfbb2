#pragma once
#include "engine/scene/Component.h"
#include "reactive/Task.h"

#include <string>

class CanvasGroup;
class Clock;
class FieldRoom;
class Text;
struct IItemInstance;
namespace QvSim
{
struct IDataInstance;
}

// Answers the player for a moment: how something is used, or why it can't be. It stands at the edge of the screen,
// where it hides no nexus.
class HudHint final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* Words = nullptr; // set by the template, like what follows
    Text* Details = nullptr;
    SceneObject* ShowCard = nullptr; // opens the card of what the words are about
    CanvasGroup* Group = nullptr;

    // About an item, also what it does.
    void Show(const std::string& words, const QvSim::IDataInstance* about = nullptr);
    void Hide();
    void MakeRoomDuring(const Task<>& call); // somebody speaks in its place
    bool IsSomethingSaid() const { return Object().IsActive() || !_call.HasEnded(); }
    void PressedShowCard() const;

    void Inject(Container& services) override;
    void Update() override;

private:
    void FindPlace();

    const Clock* _clock = nullptr;
    const FieldRoom* _room = nullptr;
    const IItemInstance* _item = nullptr;
    float _secondsLeft = 0;
    Task<> _call;
};

HudHint& AddHudHint(SceneObject& canvas);
