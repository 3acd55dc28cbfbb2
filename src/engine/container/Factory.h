#pragma once
#include "engine/container/Container.h"

// Makes a product for each call.
template <class Product, class... Arguments>
class Factory : public Injectable
{
public:
    virtual Product* Create(Arguments... arguments) = 0; // null when its template has no such component
};

// How a factory or a pool makes its products. The last one said of From… holds.
template <class Product, class... Arguments>
class Maker
{
public:
    // By a function that gives a Product*. Who owns a plain product is the function's business.
    Maker& From(std::function<Product*(Container&, Arguments...)> make)
    {
        _make = std::move(make);
        return *this;
    }
    Maker& FromTemplate(Template copied)
    {
        _template = std::move(copied);
        return *this;
    }
    Maker& FromNewObject(std::string name) // with a new component
    {
        return FromTemplate({std::move(name), [](SceneObject& object) { object.Add<Product>(); }});
    }

    // Gives each product a container of its own. The installer gets the arguments, which otherwise each Inject of the
    // product finds by their type. As a class it is made of the arguments and has Install(Container&).
    Maker& With(std::function<void(Container& own, Arguments...)> install)
    {
        _install = std::move(install);
        return *this;
    }
    template <class Installer>
    Maker& With()
    {
        return With([](Container& own, Arguments... arguments) {
            Installer{std::forward<Arguments>(arguments)...}.Install(own);
        });
    }

    Maker& Under(SceneObject& parent)
    {
        _parent = parent;
        return *this;
    }
    Maker& Under(std::string nameOfNewParent)
    {
        _parentName = std::move(nameOfNewParent);
        return *this;
    }

    Product* Make(Container& services, Arguments... arguments)
    {
        if (_make)
            return _make(services, std::forward<Arguments>(arguments)...);
        if (!_parent && !_parentName.empty())
            _parent = services.AddRoot(_parentName);
        if (!_install)
            return services.Instantiate<Product>(_template, _parent.Get(), std::forward<Arguments>(arguments)...);
        SceneObject& made = services.InstantiateWith(
            _template, _parent.Get(), [&](Container& own) { _install(own, std::forward<Arguments>(arguments)...); });
        return made.GetBelow<Product>(true);
    }

private:
    std::function<Product*(Container&, Arguments...)> _make;
    std::function<void(Container&, Arguments...)> _install;
    Template _template;
    Handle<SceneObject> _parent;
    std::string _parentName;
};

template <class Product, class... Arguments>
class BoundFactory final : public Factory<Product, Arguments...>
{
public:
    void Inject(Container& services) override { _services = &services; }
    Product* Create(Arguments... arguments) override
    {
        return Products.Make(*_services, std::forward<Arguments>(arguments)...);
    }

    Maker<Product, Arguments...> Products;

private:
    Container* _services = nullptr;
};

template <class Product, class... Arguments>
Maker<Product, Arguments...>& Container::BindFactory(std::string_view id)
{
    auto made = std::make_unique<BoundFactory<Product, Arguments...>>();
    Maker<Product, Arguments...>& maker = made->Products;
    Bind<Factory<Product, Arguments...>>(id).Own(std::move(made));
    return maker;
}
