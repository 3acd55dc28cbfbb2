#pragma once
#include "data/maps/MapProblems.h"
#include "engine/scene/Component.h"
#include "reactive/Event.h"

namespace QvEd
{
class MapEditorSession;
class MapTouchCatcher;

// Frames the places for which a map can't be played. Once it has found some, it looks again after each change, until
// all is well.
class MapProblemMarks final : public Component
{
public:
    Event<> OnCheckedAgain;

    const std::vector<MapProblem>& Check();
    const std::vector<MapProblem>& Problems() const { return _problems; } // at the last check

    void Inject(Container& services) override;
    void Start() override;
    void LateUpdate() override;

private:
    void Clear();

    MapEditorSession* _session = nullptr;
    const MapTouchCatcher* _touch = nullptr;
    std::vector<MapProblem> _problems;
    bool _isOld = false;
};
} // namespace QvEd
