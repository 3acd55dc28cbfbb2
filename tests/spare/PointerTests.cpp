/*
 * Feeds pointer events by hand to an input module that tracks two fingers at once, and checks what
 * its handler is told. The listener writes its calls into one string, so their order is checked
 * along with their content.
 */
#include "engine/TestEngine.h"
#include "engine/scene/Scene.h"
#include "spare/arena/MultiPointerScreenInputModule.h"

#include <gtest/gtest.h>

TEST(MultiPointerScreenInputModule, LeavesAFingerTooManyAlone)
{
    struct Listener final : Component, IMultiPointerInputHandler {
        void OnPointerAdded(const TrackedPointer& pointer) override
        {
            Heard += "+" + std::to_string(pointer.PointerId);
        }
        void OnPointerRemoved(const TrackedPointer& pointer) override
        {
            Heard += "-" + std::to_string(pointer.PointerId) + (pointer.HasMoved ? "moved" : "");
        }
        void OnPointersMoved(std::span<const TrackedPointer> pointers) override
        {
            Heard += "~" + std::to_string(pointers.size());
        }
        std::string Heard;
    };
    Engine engine{TestOptions()};
    engine.Scenes.Open("Fingers", [](Scene& scene) { scene.AddObject("Ground"); });
    SceneObject& ground = *engine.Scenes.Find("Fingers")->Roots()[0];
    auto& input = ground.Add<MultiPointerScreenInputModule>();
    auto& listener = ground.Add<Listener>();
    input.AddHandler(listener);
    // Adding the same handler twice must not double what it hears.
    input.AddHandler(listener);
    const auto at = [](int pointer) {
        PointerEvent event;
        event.Pointer = pointer;
        return event;
    };
    for (int finger : {0, 1, 2})
        input.OnPointerDown(at(finger));
    // Finger 1 moves and the handler gets both tracked pointers, hence a single ~2. The drag of
    // finger 2, which came third, is ignored, as is its lift.
    input.OnDrag(at(1));
    input.OnDrag(at(2));
    for (int finger : {0, 1, 2})
        input.OnPointerUp(at(finger));
    EXPECT_EQ(listener.Heard, "+0+1~2-0-1moved");
}
