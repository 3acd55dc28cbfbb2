#pragma once
#include "engine/ui/CanvasLayers.h"

class ScreenCanvas;
class Scenes;

// All canvases of all scenes: fits them to the window, draws those on the screen, and finds what a pointer hits.
class Canvases
{
public:
    explicit Canvases(Scenes& scenes) : _scenes(scenes) {}

    void Fit();
    void Draw(DrawList& list);
    // The topmost graphic that takes hits, on the screen before those in the world.
    std::optional<CanvasLayers::Hit> Find(Vector2 pixels);

private:
    struct Sorted {
        const CanvasLayers::Layer* Layer;
        int Order;
    };
    const std::vector<Sorted>& InOrder();
    int SceneNumber(const SceneObject& object) const;
    bool StandsBefore(const SceneObject& a, const SceneObject& b) const;

    Scenes& _scenes;
    std::vector<ScreenCanvas*> _canvases; // kept for the next frame, like the next one
    std::vector<Sorted> _inOrder;
};
