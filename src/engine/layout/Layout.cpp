/*
 * Lays out trees of objects whose components ask for sizes or set them. RebuildChanged looks for
 * controllers with new settings, content or size, climbs from each to the outermost object
 * concerned and hands that to RebuildNow. There the width is finished before the height begins, so
 * heights can depend on final widths. Within an axis, wishes are gathered from the children up,
 * then sizes are set from the parents down. Each controller remembers the content version and size
 * of its last rebuild for the next comparison.
 */
#include "engine/layout/Layout.h"
#include "engine/layout/LayoutElement.h"
#include "engine/scene/Hooks.h"

namespace
{
constexpr float Unsaid = -1;

float Ask(const SceneObject& child, int axis, float (ILayoutElement::*size)(int) const)
{
    // The highest priority that says anything wins, and among equals the largest size: 50 at
    // priority 1 beats 80 at priority 0, but at the same priority 80 wins. A negative answer is
    // skipped, so it doesn't silence lower priorities.
    float largest = Unsaid;
    int highest = std::numeric_limits<int>::min();
    for (const auto& component : child.Components()) {
        const auto* element = dynamic_cast<const ILayoutElement*>(component.get());
        if (!element || !component->IsActive() || element->LayoutPriority() < highest)
            continue;
        const float said = (element->*size)(axis);
        if (said < 0)
            continue;
        largest = element->LayoutPriority() > highest ? said : std::max(largest, said);
        highest = element->LayoutPriority();
    }
    return largest;
}

// Below an object without any part in the layout, others are on their own.
bool TakesPart(const SceneObject& object)
{
    return object.IsActive() && object.Rect() && (object.Get<LayoutController>() || object.Get<ILayoutElement>());
}

void FindControllers(SceneObject& object, std::vector<LayoutController*>& found)
{
    if (!TakesPart(object))
        return;
    for (LayoutController* controller : object.GetAll<LayoutController>())
        found.push_back(controller);
    for (const auto& child : object.Children())
        FindControllers(*child, found);
}

void CalculateInputs(SceneObject& object, int axis)
{
    if (!TakesPart(object))
        return;
    // Children go first, because a parent's wish may be made up of theirs.
    for (const auto& child : object.Children())
        CalculateInputs(*child, axis);
    for (const auto& component : object.Components())
        if (auto* element = dynamic_cast<ILayoutElement*>(component.get()); element && component->IsActive())
            element->CalculateInput(axis);
}

void SetLayouts(SceneObject& object, int axis)
{
    if (!TakesPart(object))
        return;
    // Those that size their own rectangle go first, so that the others place children within its
    // new size.
    for (const bool sizesItself : {true, false})
        for (LayoutController* controller : object.GetAll<LayoutController>())
            if (controller->IsActive() && controller->SizesItself() == sizesItself)
                controller->SetLayout(axis);
    for (const auto& child : object.Children())
        SetLayouts(*child, axis);
}

// Whether a working controller stands on the parent: any at all, or one that places its children.
bool HasControllerAbove(const SceneObject& object, bool onlyGroups = false)
{
    if (!object.Parent())
        return false;
    return std::ranges::any_of(object.Parent()->Components(), [onlyGroups](const auto& component) {
        const auto* controller = dynamic_cast<const LayoutController*>(component.get());
        return controller && controller->IsActive() && !(onlyGroups && controller->SizesItself());
    });
}
} // namespace

float Layout::MinSize(const SceneObject& child, int axis, float otherwise)
{
    const float said = Ask(child, axis, &ILayoutElement::MinSize);
    return said < 0 ? otherwise : said;
}

float Layout::PreferredSize(const SceneObject& child, int axis, float otherwise)
{
    // The minimum wins if it is larger: preferred 40 and minimum 60 give 60. It is asked with
    // Unsaid so that the fallback counts only when neither is said.
    const float said = std::max(Ask(child, axis, &ILayoutElement::PreferredSize), MinSize(child, axis, Unsaid));
    return said < 0 ? otherwise : said;
}

float Layout::FlexibleSize(const SceneObject& child, int axis)
{
    return std::max(0.0f, Ask(child, axis, &ILayoutElement::FlexibleSize));
}

void Layout::RebuildNow(SceneObject& object)
{
    std::vector<LayoutController*> controllers;
    FindControllers(object, controllers);
    for (LayoutController* controller : controllers)
        controller->_seenVersion = controller->Rect().ContentVersion(); // what changes from here on counts later
    for (const int axis : {0, 1}) {
        CalculateInputs(object, axis);
        SetLayouts(object, axis);
    }
    // Taken after both axes, so that sizes set by this rebuild don't call for another.
    for (LayoutController* controller : controllers)
        controller->_seenSize = controller->Rect().Size();
}

void Layout::RebuildChanged(Hooks& hooks)
{
    std::vector<Handle<SceneObject>> marked; // before anything is rebuilt: what is marked meanwhile waits a frame
    for (LayoutController& changed : hooks.Live<LayoutController>()) {
        const bool contentChanged =
            changed.SettingsChanged() || changed._seenVersion != changed.Rect().ContentVersion();
        const Vector2 size = changed.Rect().Size();
        // Below a working controller that places its children, a new size alone doesn't count, as
        // sizes there are that controller's business.
        if (!contentChanged && (size == changed._seenSize || HasControllerAbove(changed.Object(), true)))
            continue;
        SceneObject* outermost = &changed.Object();
        // The climb ends at the first parent without an active controller.
        while (HasControllerAbove(*outermost))
            outermost = outermost->Parent();
        if (std::ranges::find(marked, Handle(*outermost)) == marked.end())
            marked.emplace_back(*outermost);
    }
    // Held by handle, since one rebuild may remove an object that is marked for a later one.
    for (const Handle<SceneObject>& outermost : marked)
        if (outermost)
            RebuildNow(*outermost);
}
