#pragma once
#include "engine/scene/SceneObject.h"

#include <string>

class Input;
class Screen;
class Text;

// Says beside the finger, where it can be read, what a dragged order would do under it.
class DragSign final : public Component
{
public:
    static DragSign& AddTo(Scene& scene); // hidden

    void Show(Vector2 finger, const std::string& words, bool isPossible);
    void Hide() { Object().SetActive(false); }

    void Inject(Container& services) override;

private:
    const Input* _input = nullptr;
    const Screen* _screen = nullptr;
    Text* _words = nullptr;
};
