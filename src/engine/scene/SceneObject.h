#pragma once
#include "engine/container/Template.h"
#include "engine/math/Matrix4.h"
#include "engine/scene/Component.h"
#include "engine/scene/ComponentKind.h"
#include <functional>
#include <span>
#include <string>
#include <string_view>

class Container;
class UIRect;

// A named place in a scene's tree, with a placement and components.
//
// A tree that is being built (by a scene's builder, a template, or AddChild with a build function) is whole before any
// hook runs: add components and set their fields in any order. On an object that is already living, a component gets
// its services and wakes inside Add.
class SceneObject final : public Referable
{
public:
    enum class Keep { LocalPlacement, WorldPlacement };
    using Build = std::function<void(SceneObject& object)>;

    std::string Name;

    ~SceneObject();

    // --- The tree. What stands below an object with a UIRect has one too.
    SceneObject& AddChild(std::string name);
    SceneObject& AddChild(std::string name, const Build& build);
    SceneObject& AddChild(const Template& copied) { return AddChild(copied.Name, copied.Build); }
    SceneObject* Parent() const { return _parent; }
    std::span<const std::unique_ptr<SceneObject>> Children() const { return _children; }
    // Becomes the last child, or a root of its scene when there is no parent.
    void SetParent(SceneObject* parent, Keep keep = Keep::LocalPlacement);
    int Index() const; // among its parent's children
    void SetIndex(int index);
    bool IsWithin(const SceneObject& other) const;  // other itself, or anywhere below it
    SceneObject* Find(std::string_view path) const; // "Panel/Row/Build", first of equals
    std::string Path() const;
    Scene& GetScene() const { return *_scene; }
    Container& Services() const; // of the template copy or scene that it belongs to

    bool IsSwitchedOn() const { return _switchedOn; } // its own flag
    bool IsActive() const { return _active; }         // switched on, like all above it
    void SetActive(bool active);

    // Ends the whole tree inside the call: hooks run, handles read as absent. Memory is freed when the frame ends.
    void Destroy();
    bool IsDestroyed() const { return _destroyed; }

    // --- Components
    template <std::derived_from<Component> T, class... Arguments>
    T& Add(Arguments&&... arguments);
    // Sets its fields before it gets its services: the way to add a component that needs them to a living object.
    template <std::derived_from<Component> T>
    T& AddWith(const std::function<void(T&)>& setUp);

    // T is a class of components or an interface.
    template <class T>
    T* Get() const; // on this object
    template <class T>
    T* GetAbove() const; // the nearest, on this object or above
    template <class T>
    T* GetBelow(bool alsoInactive = false) const; // the first, on this object or below
    template <class T>
    std::vector<T*> GetAll() const; // on this object
    template <class T>
    std::vector<T*> GetAllBelow(bool alsoInactive = false) const; // on this object and below, in tree order
    std::span<const std::unique_ptr<Component>> Components() const { return _components; }

    // --- Placement in the parent, and in the world. Scale in the world is exact only without skewed parents.
    const Vector3& LocalPosition() const;
    const Quaternion& LocalRotation() const { return _rotation; }
    const Vector3& LocalScale() const { return _scale; }
    void SetLocalPosition(const Vector3& position);
    void SetLocalRotation(const Quaternion& rotation);
    void SetLocalScale(const Vector3& scale);

    Vector3 Position() const { return ToWorld().Position(); }
    Quaternion Rotation() const;
    Vector3 Scale() const;
    void SetPosition(const Vector3& position);
    void SetRotation(const Quaternion& rotation);
    const Matrix4& ToWorld() const; // carries local points into the world
    Vector3 ToLocal(const Vector3& worldPoint) const;

    UIRect* Rect() const { return _rect; } // its UI rectangle, if it has one
    UIRect& NeedRect();

private:
    friend class Component;
    friend class Container;
    friend class Hooks;
    friend class Scene;
    friend class UIRect;

    SceneObject(Scene& scene, std::string name);

    SceneObject& AddUnbuilt(std::string name);
    void BuildWith(const Build& build);
    void EndBuilding();
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    std::unique_ptr<SceneObject> TakeFromParent();
    static SceneObject* FindIn(std::span<const std::unique_ptr<SceneObject>> objects, std::string_view path);
    void SetScene(Scene& scene);
    bool UpdateActivity(); // whether it changed
    void ExpireAll();

    bool IsParentBuilding() const;
    Component& Adopt(std::unique_ptr<Component> component, const ComponentKind& kind);
    void FinishComponent(Component& component);
    void FinishProvided(Component& component); // as above, and gets its services also while the tree is built
    std::unique_ptr<Component> Take(Component& component);

    void NeedRects();    // for this object and all below
    void WorldChanged(); // for this object and all below

    Scene* _scene;
    SceneObject* _parent = nullptr;
    std::unique_ptr<Container> _ownServices; // ends after all below
    Container* _services = nullptr;          // that this tree gets, if not its parent's
    std::vector<std::unique_ptr<SceneObject>> _children;
    std::vector<std::unique_ptr<Component>> _components;
    UIRect* _rect = nullptr;

    mutable Vector3 _position;
    Quaternion _rotation;
    Vector3 _scale{1, 1, 1};
    mutable Matrix4 _toWorld;
    mutable bool _worldIsOld = true;

    bool _switchedOn = true;
    bool _active = false;
    bool _building = false; // no hook has run in this tree yet
    bool _destroyed = false;
};

template <std::derived_from<Component> T, class... Arguments>
T& SceneObject::Add(Arguments&&... arguments)
{
    auto& component =
        static_cast<T&>(Adopt(std::make_unique<T>(std::forward<Arguments>(arguments)...), ComponentKind::Of<T>));
    FinishComponent(component);
    return component;
}

template <std::derived_from<Component> T>
T& SceneObject::AddWith(const std::function<void(T&)>& setUp)
{
    auto& component = static_cast<T&>(Adopt(std::make_unique<T>(), ComponentKind::Of<T>));
    setUp(component);
    FinishComponent(component);
    return component;
}

template <class T>
T* SceneObject::Get() const
{
    for (const auto& component : _components)
        if (auto* found = dynamic_cast<T*>(component.get()))
            return found;
    return nullptr;
}

template <class T>
T* SceneObject::GetAbove() const
{
    for (const SceneObject* object = this; object; object = object->_parent)
        if (T* found = object->Get<T>())
            return found;
    return nullptr;
}

template <class T>
T* SceneObject::GetBelow(bool alsoInactive) const
{
    if (!_active && !alsoInactive)
        return nullptr;
    if (T* found = Get<T>())
        return found;
    for (const auto& child : _children)
        if (T* found = child->template GetBelow<T>(alsoInactive))
            return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAll() const
{
    std::vector<T*> all;
    for (const auto& component : _components)
        if (auto* found = dynamic_cast<T*>(component.get()))
            all.push_back(found);
    return all;
}

template <class T>
std::vector<T*> SceneObject::GetAllBelow(bool alsoInactive) const
{
    if (!_active && !alsoInactive)
        return {};
    std::vector<T*> all = GetAll<T>();
    for (const auto& child : _children) {
        const std::vector<T*> below = child->template GetAllBelow<T>(alsoInactive);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}
