#pragma once
#include "engine/ui/Graphic.h"

class CanvasGroup;
class SubCanvas;

// What a canvas shows, listed anew only when its tree changes.
class CanvasLayers
{
public:
    struct Hit {
        SceneObject* Object = nullptr;
        Vector3 WorldPoint;
        Vector3 WorldNormal;
    };

    // The graphics that share a sorting order, in the order of drawing, with what begins and ends between them.
    class Layer
    {
    public:
        explicit Layer(const SubCanvas* sorted) : _sorted(sorted) {}
        int SortingOrder(int ofCanvas) const;
        void Draw(DrawList& list, const Matrix4& worldToPixels) const;
        std::optional<Hit> Find(Vector2 pixels, const Matrix4& worldToPixels) const; // the topmost one there

    private:
        friend class CanvasLayers;
        enum class Step { Draw, BeginGroup, EndGroup, BeginClip, EndClip };
        struct Entry {
            Step What;
            Component* Who;
        };
        const SubCanvas* _sorted;
        std::vector<Entry> _entries;
        mutable std::vector<float> _outerAlphas; // kept for the next frame
    };

    const std::vector<Layer>& Of(SceneObject& canvas);

private:
    void List(SceneObject& object, std::size_t layer);

    std::vector<Layer> _layers;
    std::vector<CanvasGroup*> _groups; // around the object that is being listed
    unsigned _listedVersion = ~0u;
};
