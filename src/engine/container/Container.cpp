/*
 * Finds the object bound to a type and id, makes it at the first request, and supplies it with
 * what it needs. A request goes from FindObject through Choose to Provide, and the Inject of a new
 * object may ask again, so these calls nest; _request holds who is asking and is put back as each
 * call ends. Copies of templates go through two steps: BuildCopy creates the objects, then
 * FinishCopy supplies their components and wakes them.
 */
#include "engine/container/Container.h"
#include "base/TypeName.h"
#include "engine/scene/Scene.h"

// Who is being supplied, and what was given for it, or null. It lives on the stack of the call
// that sets _request.
struct Container::Request {
    const Injectable& Asker;
    const Given* Arguments;
};

namespace
{
// Sets a value until the end of the block.
template <class T>
class Meanwhile
{
public:
    Meanwhile(T& place, T value) : _place(place), _before(std::exchange(place, value)) {}
    // Runs when an exception leaves the block too, so neither a making mark nor a request stays
    // behind.
    ~Meanwhile() { _place = _before; }
    Meanwhile(const Meanwhile&) = delete;

private:
    T& _place;
    T _before;
};
} // namespace

Container::Container(Container* outer, Scene* scene, SceneObject* root)
    : _outer(outer),
      _scene(scene   ? scene
             : outer ? outer->_scene
                     : nullptr),
      _root(root)
{
}

Container::~Container()
{
    // The last one goes first: an object is stored after those it took in its Inject, so they are
    // still there while it ends. Popping makes this order certain.
    while (!_made.empty())
        _made.pop_back();
}

// --- Binding

Provider& Container::AddProvider(const std::type_info& type)
{
    // Each provider has its own allocation, because contracts keep pointers to it while the list
    // grows.
    Provider& provider = *_providers.emplace_back(std::make_unique<Provider>());
    provider.Type = &type;
    return provider;
}

void Container::Build()
{
    for (std::size_t i = 0; i < _providers.size(); i++) // making one may bind others
        if (_providers[i]->IsEager)
            Provide(*_providers[i]);
}

// --- Asking

std::string Container::Describe(const std::type_info& type, std::string_view id) const
{
    std::string text = TypeName(type);
    if (!id.empty())
        text += " with the id '" + std::string(id) + "'";
    if (_request)
        text += ", which " + TypeName(typeid(_request->Asker)) + " asks for";
    return text;
}

// None is no error here, as an outer container may have the binding. Two with the same id throw,
// since nothing would decide between them.
const Container::Contract* Container::Choose(const std::type_info& type, std::string_view id) const
{
    auto found = _contracts.find(type);
    if (found == _contracts.end())
        return nullptr;
    const Contract* chosen = nullptr;
    for (const Contract& contract : found->second) {
        if (contract.Id != id)
            continue;
        if (chosen)
            throw std::logic_error("There are several bindings of " + Describe(type, id));
        chosen = &contract;
    }
    return chosen;
}

void* Container::FindObject(const std::type_info& type, std::string_view id)
{
    // Given arguments go before bindings, but only for requests without an id and for exactly the
    // same type.
    if (_request && _request->Arguments && id.empty())
        for (const GivenArgument& argument : *_request->Arguments)
            if (argument.Type == type)
                return argument.Object;
    // The nearest binding wins. The container that holds it also provides it, so a shared object
    // gets its own needs from there and not from the inner container that asked.
    for (Container* container = this; container; container = container->_outer)
        if (const Contract* contract = container->Choose(type, id))
            return contract->Cast(container->Provide(*contract->From));
    return nullptr;
}

void* Container::GetObject(const std::type_info& type, std::string_view id)
{
    if (void* object = FindObject(type, id))
        return object;
    throw std::logic_error("There is no binding of " + Describe(type, id));
}

std::vector<void*> Container::GetObjects(const std::type_info& type)
{
    std::vector<void*> objects;
    for (Container* container = this; container; container = container->_outer) {
        auto found = container->_contracts.find(type);
        if (found == container->_contracts.end())
            continue;
        const std::vector<Contract> contracts = found->second; // making one may bind others
        for (const Contract& contract : contracts)
            objects.push_back(contract.Cast(container->Provide(*contract.From)));
    }
    return objects;
}

// The first call makes the object and stores it in the provider; later calls find it there. If
// making throws, nothing is stored and the next request tries again.
void* Container::Provide(Provider& provider)
{
    Provided& provided = provider.Made;
    if (!provided.Object) {
        // Without this mark, an object whose making asks for itself would be made without end.
        if (provider.IsMaking || !provider.Make)
            throw std::logic_error((provider.IsMaking ? "The making asks for itself of " : "Nothing is said to make ") +
                                   Describe(*provider.Type, {}));
        const Meanwhile making(provider.IsMaking, true);
        // What was given for the making of the one who asks is not for this one.
        const auto asker = _request ? std::optional(Request{_request->Asker, nullptr}) : std::nullopt;
        const Meanwhile asking(_request, asker ? &*asker : nullptr);
        provided = provider.Make(*this);
    }
    void* object = provided.Object;
    if (SceneObject* copy = std::exchange(provided.Copy, nullptr))
        FinishCopy(*copy);
    else if (provided.AsComponent && !*provided.AsComponent)
        throw std::logic_error("Somebody has destroyed the " + Describe(*provider.Type, {}));
    else if (provided.AsComponent)
        (*provided.AsComponent)->Object().FinishProvided(**provided.AsComponent);
    else if (provided.ToSupply)
        Supply(*provided.ToSupply);
    // Only now: what it took in its Inject was made before it, and ends after it.
    if (provided.Kept)
        _made.push_back(std::move(provided.Kept));
    // Taken out before the call, so it does not run again when it asks for the same object.
    if (auto finish = std::exchange(provider.Finish, nullptr))
        finish(*this);
    return object;
}

bool Container::Supply(Injectable& object)
{
    return Supply(object, nullptr);
}

bool Container::Supply(Injectable& object, const Given* given)
{
    // Objects that are done or in the middle of their Inject are left alone. So if A asks for B,
    // and B for A, A's Inject is not started a second time.
    if (object._supply != Injectable::Supply::Missing)
        return false;
    const Request request{object, given};
    const Meanwhile asking(_request, &request);
    object._supply = Injectable::Supply::Running;
    try {
        object.Inject(*this);
    } catch (...) {
        // Missing again, so that a later request can repeat the Inject.
        object._supply = Injectable::Supply::Missing;
        throw;
    }
    object._supply = Injectable::Supply::Done;
    return true;
}

// --- Making

Scene& Container::GetScene() const
{
    if (!_scene)
        throw std::logic_error("No scene is loaded for new objects");
    return *_scene;
}

SceneObject& Container::Root()
{
    if (!_root)
        _root = &AddRoot("Services");
    return *_root;
}

SceneObject& Container::AddRoot(std::string name)
{
    return GetScene().AddObject(std::move(name));
}

SceneObject& Container::BuildCopy(const Template& from, SceneObject* parent,
                                  const std::function<void(Container& own)>& install)
{
    if (!from)
        throw std::logic_error("There is no template '" + from.Name + "' to copy");
    SceneObject& copy = parent ? parent->AddUnbuilt(from.Name) : GetScene().AddUnbuilt(from.Name);
    // The copy's own container has this one as its outer and the copy as its root, so components
    // bound there without another place are added to the copy.
    if (install)
        copy._ownServices = std::make_unique<Container>(this, &copy.GetScene(), &copy);
    copy._services = install ? copy._ownServices.get() : this;
    try {
        from.Build(copy);
        if (install) {
            // Bindings come after the template's objects exist and before FinishCopy supplies
            // them, so their components can ask for what is bound here.
            install(*copy._ownServices);
            copy._ownServices->Build();
        }
    } catch (...) {
        // Removes the half-built copy from the scene before the error goes on.
        copy.Destroy();
        throw;
    }
    return copy;
}

void Container::FinishCopy(SceneObject& copy, const Given* given)
{
    Hooks& hooks = copy.GetScene().GetHooks();
    try {
        // The whole copy is supplied before anything in it wakes. Each component asks the
        // container of its own object, which may be a nearer one than this.
        hooks.SupplyAll(
            copy, [given](Component& component) { return component.Object().Services().Supply(component, given); });
    } catch (...) {
        copy.Destroy();
        throw;
    }
    if (!copy._ownServices)
        copy._services = nullptr; // later additions are served like their surroundings
    // Inside a parent that is still being built, the copy is not woken yet.
    if (!copy.IsParentBuilding())
        hooks.WakeBuilt(copy);
}

SceneObject& Container::Instantiate(const Template& from, SceneObject* parent)
{
    SceneObject& copy = BuildCopy(from, parent);
    FinishCopy(copy);
    return copy;
}

SceneObject& Container::InstantiateWith(const Template& from, SceneObject* parent,
                                        const std::function<void(Container& own)>& install)
{
    SceneObject& copy = BuildCopy(from, parent, install);
    FinishCopy(copy);
    return copy;
}
