/*
 * Keeps the tree of objects: who owns whom, what is active, which components stand where, and the
 * placement of each. Parents own their children and components, and a scene owns its roots.
 * Methods change links and flags first and then call the scene's Hooks, which may run code that
 * changes the tree again. While _building is set, new components wait for the whole tree to be
 * finished; once _destroyed is set, the object can't be moved. World matrices are worked out on
 * demand: WorldChanged marks them old, and ToWorld renews them.
 */
#include "engine/scene/SceneObject.h"
#include "engine/container/Container.h"
#include "engine/scene/Scene.h"
#include "engine/ui/UIRect.h"

// A reused slot keeps its generation, so handles to its former holder stay absent. Say a handle
// was taken at generation 0: Expire on destruction makes it 1 and the destructor 2, so handles to
// the next holder carry 2 and the old one never matches.
Referable::Referable()
{
    if (_freeSlots.empty()) {
        _slot = static_cast<std::uint32_t>(_generations.size());
        _generations.push_back(0);
    } else {
        _slot = _freeSlots.back();
        _freeSlots.pop_back();
    }
}

Referable::~Referable()
{
    Expire();
    _freeSlots.push_back(_slot);
}

SceneObject::SceneObject(Scene& scene, std::string name) : Name(std::move(name)), _scene(&scene) {}

SceneObject::~SceneObject() = default;

// --- The tree

SceneObject& SceneObject::AddUnbuilt(std::string name)
{
    std::unique_ptr<SceneObject> made(new SceneObject(*_scene, std::move(name)));
    SceneObject& child = *made;
    child._parent = this;
    child._active = _active;
    // Must be set before NeedRect: FinishComponent then leaves the new UIRect to the finishing of
    // the whole child.
    child._building = true;
    _children.push_back(std::move(made));
    if (_rect) {
        child.NeedRect();
        _rect->TreeChanged();
    }
    return child;
}

SceneObject& SceneObject::AddChild(std::string name)
{
    SceneObject& child = AddUnbuilt(std::move(name));
    // Below a parent that is still being built, the child stays unbuilt too and is finished
    // together with it.
    if (!_building)
        _scene->_hooks.FinishBuilding(child);
    return child;
}

SceneObject& SceneObject::AddChild(std::string name, const Build& build)
{
    SceneObject& child = AddUnbuilt(std::move(name));
    child.BuildWith(build);
    return child;
}

void SceneObject::BuildWith(const Build& build)
{
    try {
        build(*this);
        if (!IsParentBuilding())
            _scene->_hooks.FinishBuilding(*this);
    } catch (...) {
        Destroy(); // no half-made trees
        throw;
    }
}

bool SceneObject::IsParentBuilding() const
{
    return _parent ? _parent->_building : !_scene->IsAwake();
}

void SceneObject::EndBuilding()
{
    _building = false;
    for (const auto& child : _children)
        child->EndBuilding();
}

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const
{
    return _parent ? _parent->_children : _scene->_roots;
}

std::unique_ptr<SceneObject> SceneObject::TakeFromParent()
{
    // The object must still be in this list, or Index would give its end. _parent is left as it
    // was; SetParent overwrites it.
    auto& siblings = Siblings();
    auto place = siblings.begin() + Index();
    auto taken = std::move(*place);
    siblings.erase(place);
    if (_parent && _parent->_rect)
        _parent->_rect->TreeChanged();
    return taken;
}

void SceneObject::SetParent(SceneObject* parent, Keep keep)
{
    if (parent && parent->IsWithin(*this))
        throw std::logic_error("'" + Path() + "' cannot stand below itself");
    if (_destroyed)
        return;
    if (parent && parent->_destroyed)
        return Destroy();
    // All of this depends on the old parent, so it is read before the move.
    const bool wasParentBuilding = IsParentBuilding();
    const Vector3 position = Position();
    const Quaternion rotation = Rotation();
    const Vector3 scale = Scale();

    auto taken = TakeFromParent();
    _parent = parent;
    if (parent && parent->_scene != _scene)
        SetScene(*parent->_scene);
    // _parent already names the new parent, so Siblings now gives the new list.
    Siblings().push_back(std::move(taken));
    if (parent && parent->_rect) {
        NeedRects();
        parent->_rect->TreeChanged();
    }
    if (_rect)
        _rect->SizeMayChange();
    WorldChanged();

    if (keep == Keep::WorldPlacement) {
        SetPosition(position);
        SetRotation(rotation);
        // The local scale is the world scale divided by the parent's: 6 under a parent of 2 gives
        // 3. An axis that the parent scales to 0 gets 0 instead of a division by zero.
        const Vector3 outer = parent ? parent->Scale() : Vector3{1, 1, 1};
        SetLocalScale(
            {outer.X ? scale.X / outer.X : 0, outer.Y ? scale.Y / outer.Y : 0, outer.Z ? scale.Z / outer.Z : 0});
    }
    // The object has left the tree whose finishing would have woken it, so it is queued for
    // WakeLate.
    if (_building && wasParentBuilding && !IsParentBuilding())
        _scene->_hooks._wakeLater.emplace_back(this);
    _scene->_hooks.ActivityChanged(*this);
}

void SceneObject::SetScene(Scene& scene)
{
    _scene = &scene;
    for (const auto& child : _children)
        child->SetScene(scene);
}

int SceneObject::Index() const
{
    const auto& siblings = Siblings();
    return static_cast<int>(std::ranges::find(siblings, this, &std::unique_ptr<SceneObject>::get) - siblings.begin());
}

void SceneObject::SetIndex(int index)
{
    if (_destroyed)
        return;
    auto& siblings = Siblings();
    const int from = Index();
    index = std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    const auto first = siblings.begin();
    // Rotating only the range between the two places keeps the order of the others. In A B C D,
    // moving D to 1 gives A D B C, and moving A to 2 gives B C A D.
    if (index < from)
        std::rotate(first + index, first + from, first + from + 1);
    else
        std::rotate(first + from, first + from + 1, first + index + 1);
    if (index != from && _parent && _parent->_rect)
        _parent->_rect->TreeChanged();
}

bool SceneObject::IsWithin(const SceneObject& other) const
{
    for (const SceneObject* object = this; object; object = object->_parent)
        if (object == &other)
            return true;
    return false;
}

SceneObject* SceneObject::Find(std::string_view path) const
{
    return FindIn(_children, path);
}

SceneObject* SceneObject::FindIn(std::span<const std::unique_ptr<SceneObject>> objects, std::string_view path)
{
    const std::size_t slash = path.find('/');
    for (const auto& object : objects) {
        if (object->Name != path.substr(0, slash))
            continue;
        if (slash == std::string_view::npos)
            return object.get();
        // When the rest of the path isn't found here, the search goes on: "Panel/Row" reaches a
        // second Panel if the first has no Row.
        if (SceneObject* found = object->Find(path.substr(slash + 1)))
            return found;
    }
    return nullptr;
}

std::string SceneObject::Path() const
{
    return _parent ? _parent->Path() + "/" + Name : Name;
}

Container& SceneObject::Services() const
{
    for (const SceneObject* object = this; object; object = object->_parent)
        if (object->_services)
            return *object->_services;
    return _scene->Services();
}

void SceneObject::SetActive(bool active)
{
    if (_switchedOn == active)
        return;
    _switchedOn = active;
    _scene->_hooks.ActivityChanged(*this);
}

bool SceneObject::UpdateActivity()
{
    const bool active = _switchedOn && !_destroyed && (!_parent || _parent->_active);
    // Reads the parent's flag, so parents must be updated before their children. When nothing
    // changes here, everything below is already right and the walk stops. No hook runs until the
    // caller has all flags in place.
    if (active == _active)
        return false;
    _active = active;
    if (_parent && _parent->_rect)
        _parent->_rect->TreeChanged();
    for (const auto& child : _children)
        child->UpdateActivity();
    return true;
}

void SceneObject::Destroy()
{
    _scene->_hooks.Destroy(*this);
}

void SceneObject::ExpireAll()
{
    // Also reaches objects without components, which the walks in Hooks::EndAll pass over.
    _destroyed = true;
    _active = false;
    Expire();
    for (const auto& component : _components)
        component->Expire();
    for (const auto& child : _children)
        child->ExpireAll();
}

// --- Components

Component& SceneObject::Adopt(std::unique_ptr<Component> made, const ComponentKind& kind)
{
    // Comes before the push_back below, so a UIRect made here stands ahead of the component that
    // needs it, and snapshots reach it first.
    if (kind.NeedsRect)
        NeedRect();
    Component& component = *made;
    component._object = this;
    component._kind = &kind;
    _components.push_back(std::move(made));
    return component;
}

void SceneObject::FinishComponent(Component& component)
{
    // Finishing the tree will supply and wake the component along with all others.
    if (_building)
        return;
    try {
        _scene->_hooks.FinishBuilding(component);
    } catch (...) {
        component.Destroy();
        throw;
    }
}

void SceneObject::FinishProvided(Component& component)
{
    if (_building)
        Services().Supply(component);
    else
        _scene->_hooks.FinishBuilding(component);
}

std::unique_ptr<Component> SceneObject::Take(Component& component)
{
    auto place = std::ranges::find(_components, &component, &std::unique_ptr<Component>::get);
    auto taken = std::move(*place);
    _components.erase(place);
    if (&component == _rect)
        _rect = nullptr;
    return taken;
}

void SceneObject::NeedRects()
{
    NeedRect();
    for (const auto& child : _children)
        child->NeedRects();
}

UIRect& SceneObject::NeedRect()
{
    if (!_rect) {
        // Once _rect is set, SetLocalPosition moves the rectangle instead of storing the whole
        // position. The old position is therefore put aside and applied again at the end, unless
        // it is zero.
        const Vector3 position = _position;
        _rect = static_cast<UIRect*>(&Adopt(std::make_unique<UIRect>(), ComponentKind::Of<UIRect>));
        FinishComponent(*_rect);
        WorldChanged();
        if (!(position == Vector3()))
            SetLocalPosition(position);
    }
    return *_rect;
}

// --- Placement

const Vector3& SceneObject::LocalPosition() const
{
    if (_rect)
        _rect->Resolve();
    return _position;
}

void SceneObject::SetLocalPosition(const Vector3& position)
{
    if (_rect) {
        // The rectangle takes a difference, not a place: going from X 10 to X 12 moves it by 2. Z
        // is stored directly.
        _rect->MoveBy(position.Flat() - LocalPosition().Flat());
        _position.Z = position.Z;
    } else {
        _position = position;
    }
    WorldChanged();
}

void SceneObject::SetLocalRotation(const Quaternion& rotation)
{
    _rotation = rotation;
    WorldChanged();
}

void SceneObject::SetLocalScale(const Vector3& scale)
{
    _scale = scale;
    WorldChanged();
}

void SceneObject::WorldChanged()
{
    // Relies on a rule: below an object whose matrix is old, all matrices are old. Repeated
    // changes thus stop here without walking the tree again.
    if (std::exchange(_worldIsOld, true))
        return; // and so is everything below
    for (const auto& child : _children)
        child->WorldChanged();
}

const Matrix4& SceneObject::ToWorld() const
{
    if (_worldIsOld) {
        const Matrix4 toParent = Matrix4::Placement(LocalPosition(), _rotation, _scale);
        // Renewing the parent first keeps the rule of WorldChanged, as no matrix becomes current
        // below an old one.
        _toWorld = _parent ? _parent->ToWorld() * toParent : toParent;
        _worldIsOld = false;
    }
    return _toWorld;
}

Vector3 SceneObject::ToLocal(const Vector3& worldPoint) const
{
    return ToWorld().Inverse().Point(worldPoint);
}

Quaternion SceneObject::Rotation() const
{
    return _parent ? _parent->Rotation() * _rotation : _rotation;
}

Vector3 SceneObject::Scale() const
{
    return _parent ? _parent->Scale() * _scale : _scale;
}

void SceneObject::SetPosition(const Vector3& position)
{
    SetLocalPosition(_parent ? _parent->ToLocal(position) : position);
}

void SceneObject::SetRotation(const Quaternion& rotation)
{
    // Undoes the product in Rotation: the parent's inverse on the left cancels the parent's
    // rotation and leaves the local one.
    SetLocalRotation(_parent ? _parent->Rotation().Inverse() * rotation : rotation);
}
