#pragma once
#include "engine/scene/Component.h"

#include <vector>

class ArenaTeamManager;
class HudHint;
struct ArenaConfig;
struct Lesson;
struct UnscheduledLocalCommand;

// Tells newcomers what they could do next, until they have done it once. The battle's set-up names what it teaches.
class FirstSteps final : public Component
{
public:
    void Inject(Container& services) override;
    void Awake() override;

private:
    struct Step {
        const Lesson* Taught;
        float SecondsShown = 0;
        float SecondsOfRest = 0; // before it is said again
    };

    void Refresh(float seconds);
    void NoteOrder(const UnscheduledLocalCommand& order);

    Container* _services = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    HudHint* _hint = nullptr;
    const Lesson* _told = nullptr; // last
    std::vector<Step> _steps;      // that the player has yet to take, in the order of their importance
};
