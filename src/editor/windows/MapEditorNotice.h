#pragma once
#include "engine/scene/SceneObject.h"

class Clock;
class Text;

namespace QvEd
{
// A word to the designer in the corner. News goes by itself, trouble stays until it is over or something else is said.
class MapEditorNotice final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    enum class Kind { News, Trouble };

    static MapEditorNotice& AddTo(SceneObject& screen);

    void Show(const std::string& words, Kind kind);
    void Hide() { Object().SetActive(false); }
    void MakeRoom(float width); // for what stands at the right edge of the screen

    void Inject(Container& services) override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    Text* _words = nullptr;
    double _until = 0;
};
} // namespace QvEd
