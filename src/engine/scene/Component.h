#pragma once
#include "engine/container/Injectable.h"
#include "engine/scene/Handle.h"
#include "reactive/CancelToken.h"
#include "reactive/Disposable.h"
#include <memory>

class Scene;
class SceneObject;
class UIRect;
struct ComponentKind;

// Gives a scene object something to do. Derived classes override the hooks they need; no hook has to call its base.
// Hooks run on the main thread and may make, move, switch and destroy anything.
class Component : public Injectable, public Referable
{
public:
    Component();
    ~Component() override;

    // Inject comes first: once, while the object is made, active or not.
    virtual void Awake() {}      // once, when the object first becomes active in the tree
    virtual void OnEnable() {}   // each time the component, switched on, becomes active in the tree
    virtual void Start() {}      // once, before its first Update
    virtual void Update() {}     // every frame while active
    virtual void LateUpdate() {} // every frame, after all Updates
    virtual void OnDisable() {}  // each time it ceases to be active
    virtual void OnDestroy() {}  // once, also when the object was never active

    SceneObject& Object() const { return *_object; }
    Scene& GetScene() const;
    UIRect& Rect() const; // of an object on a canvas

    bool IsEnabled() const { return _enabled; } // its own switch
    void SetEnabled(bool enabled);
    bool IsActive() const { return _active; } // switched on, and active in the tree

    void Destroy(); // this component alone

    CancelToken Token();       // cancelled when the component is destroyed: give it to every wait
    void Add(Disposable item); // disposed when the component is destroyed: subscription.AddTo(*this)

private:
    friend class SceneObject;
    friend class Hooks;

    struct Ties; // made when first needed
    Ties& NeedTies();
    void EndTies();

    SceneObject* _object = nullptr;
    const ComponentKind* _kind = nullptr;
    std::unique_ptr<Ties> _ties;
    std::uint32_t _liveIndex = 0;
    bool _enabled = true;
    bool _active = false;
    bool _awake = false;
    bool _isWaking = false; // until all others that wake with it have had their Awake
    bool _startWaits = false;
    bool _started = false;
    bool _destroyed = false;
    bool _ended = false; // its token is cancelled
};
