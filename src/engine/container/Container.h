#pragma once
#include "engine/container/Provider.h"
#include "engine/container/Template.h"
#include "engine/scene/SceneObject.h"
#include <typeindex>
#include <unordered_map>

template <class T>
class Binding;
template <class Product, class... Arguments>
class Maker;
template <class Item>
class PoolItems;

// Knows the services of a scene, or of one copy of a template, and hands them to whoever asks in Inject.
// What it lacks it asks of the container around it. It ends what it made, the last made first.
//
//     arena.Bind<ArenaGameTimer, IReadOnlyArenaGameTimer>();
//     arena.Bind<ReactiveProperty<bool>>("menu_raised").Value(false);
//     arena.BindFactory<UITrainSlugButton, ArenaUnitTower&>().FromTemplate(button).With<UITrainSlugButtonInstaller>();
class Container final
{
public:
    explicit Container(Container* outer = nullptr, Scene* scene = nullptr, SceneObject* root = nullptr);
    ~Container();
    Container(const Container&) = delete;

    // --- Binding. The object is of the first type, and is found as each of them.
    template <class T, class... Interfaces>
    Binding<T> Bind(std::string_view id = {});
    template <class Product, class... Arguments>
    Maker<Product, Arguments...>& BindFactory(std::string_view id = {}); // found as Factory<Product, Arguments...>
    template <class PoolClass, class... Interfaces> // PoolClass derives from Pool; filled when the container is built
    PoolItems<typename PoolClass::ItemType>& BindPool(std::string_view id = {});
    void Build(); // makes the eager ones, in the order of their bindings

    // --- Asking. Of one type and id there must be just one; the nearest container goes first.
    template <class T>
    T& Get(std::string_view id = {}); // throws when there is none, and says who asked
    template <class T>
    T* Find(std::string_view id = {}); // or null
    template <class T>
    std::vector<T*> GetAll(); // in the order of binding, then those of the containers around this one

    // --- Making. Arguments given for one making are found by their type in Inject: copy what is to last.
    template <class T, class... Arguments>
    T* Instantiate(const Template& from, SceneObject* parent, Arguments&&... given); // null: the copy has no T
    SceneObject& Instantiate(const Template& from, SceneObject* parent = nullptr);
    // With a container of its own, which the installer fills and which ends with the copy.
    SceneObject& InstantiateWith(const Template& from, SceneObject* parent,
                                 const std::function<void(Container& own)>& install);
    template <class T, class... Arguments>
    std::unique_ptr<T> Make(Arguments&&... arguments); // a plain object: constructed with these, then supplied
    bool Supply(Injectable& object);                   // runs its Inject, once; false when that had run or is running

    Scene& GetScene() const;
    void SetScene(Scene* scene) { _scene = scene; } // where those of its objects stand that have no parent
    SceneObject& Root();                            // where components without a place of their own are put
    SceneObject& AddRoot(std::string name);         // a new object at the root of its scene

private:
    friend class Hooks;
    friend class Scenes;
    template <class T>
    friend class Binding;

    struct Contract {
        std::string Id;
        Provider* From;
        void* (*Cast)(void*); // from the class that was bound
    };
    struct GivenArgument {
        std::type_index Type;
        void* Object;
    };
    using Given = std::vector<GivenArgument>;
    struct Request;

    Provider& AddProvider(const std::type_info& type);
    template <class T, class Interface>
    void AddContract(std::string_view id, Provider& provider);
    bool Supply(Injectable& object, const Given* given);
    // A copy is built, then gets its services and wakes; if that fails it is destroyed.
    SceneObject& BuildCopy(const Template& from, SceneObject* parent,
                           const std::function<void(Container& own)>& install = {});
    void FinishCopy(SceneObject& copy, const Given* given = nullptr);
    template <class T>
    static Provided Attach(SceneObject& object); // a component that has not got its services yet

    const Contract* Choose(const std::type_info& type, std::string_view id) const;
    std::string Describe(const std::type_info& type, std::string_view id) const;
    void* Provide(Provider& provider);
    void* FindObject(const std::type_info& type, std::string_view id);
    void* GetObject(const std::type_info& type, std::string_view id);
    std::vector<void*> GetObjects(const std::type_info& type);

    Container* _outer;
    Scene* _scene;
    SceneObject* _root;
    std::unordered_map<std::type_index, std::vector<Contract>> _contracts;
    std::vector<std::unique_ptr<Provider>> _providers;
    std::vector<Provided::Owner> _made;

    static inline const Request* _request = nullptr; // whose Inject is running now
};

template <class T>
T& Container::Get(std::string_view id)
{
    return *static_cast<T*>(GetObject(typeid(T), id));
}

template <class T>
T* Container::Find(std::string_view id)
{
    return static_cast<T*>(FindObject(typeid(T), id));
}

template <class T>
std::vector<T*> Container::GetAll()
{
    std::vector<T*> all;
    for (void* object : GetObjects(typeid(T)))
        all.push_back(static_cast<T*>(object));
    return all;
}

template <class T, class... Arguments>
T* Container::Instantiate(const Template& from, SceneObject* parent, Arguments&&... given)
{
    const Given all{GivenArgument{typeid(Arguments), const_cast<void*>(static_cast<const void*>(&given))}...};
    SceneObject& copy = BuildCopy(from, parent);
    FinishCopy(copy, &all);
    return copy.template GetBelow<T>(true);
}

template <class T>
Provided Container::Attach(SceneObject& object)
{
    return Provided::Borrow(static_cast<T*>(&object.Adopt(std::make_unique<T>(), ComponentKind::Of<T>)));
}

template <class T, class... Arguments>
std::unique_ptr<T> Container::Make(Arguments&&... arguments)
{
    auto made = std::make_unique<T>(std::forward<Arguments>(arguments)...);
    if constexpr (std::derived_from<T, Injectable>)
        Supply(*made);
    return made;
}

// What Bind, BindFactory and BindPool give.
#include "engine/container/Binding.h"
#include "engine/container/Factory.h"
#include "engine/container/Pool.h"
