/*
 * Ties tabs to one shared value. A press writes the tab's Value into the container's property, and
 * each enabled tab listens to it and opens or closes by comparison, so setting the value from
 * elsewhere switches tabs just as well. The container has to be found in Inject before OnEnable
 * uses it.
 */
#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/tabs/TabFace.h"
#include "reactive/ReactiveProperty.h"

// Holds the value whose tab is open. Whoever sets it opens that tab.
template <class T>
class IValueTabContainer
{
public:
    virtual ~IValueTabContainer() = default;
    virtual T DefaultValue() const = 0;
    // Const, yet tabs call Set through it: whoever gets this reference can also change the value.
    virtual const NoDefaultReactiveProperty<T>& ActiveValue() const = 0;
};

template <class T>
class UIValueTabContainer : public Component, public IValueTabContainer<T>
{
public:
    static constexpr bool NeedsRect = true;

    T Default{}; // set by the template

    T DefaultValue() const override { return Default; }
    const ReactiveProperty<T>& ActiveValue() const override { return _activeValue; }

private:
    ReactiveProperty<T> _activeValue;
};

// Shows its content while the value of the nearest container, on its object or above, is its own.
template <class T>
class UIValueTab : public Component
{
public:
    static constexpr bool NeedsRect = true;

    T Value{}; // set by the template, like what follows
    ::Button* Button = nullptr;
    SceneObject* Content = nullptr;
    ::Text* Text = nullptr; // may be missing

    void Configure(T value, SceneObject& content, const std::string& label)
    {
        Value = std::move(value);
        Content = &content;
        Text->Set(label);
    }
    void Activate()
    {
        if (!_isActive)
            _container->ActiveValue().Set(Value);
    }
    bool IsActiveTab() const { return _isActive; }

    void Inject(Container&) override
    {
        Button->OnPress.Subscribe([this] { Activate(); }).AddTo(*this);
        _container = Object().template GetAbove<IValueTabContainer<T>>();
    }
    void OnEnable() override
    {
        const auto& active = _container->ActiveValue();
        _whileEnabled = active.Subscribe([this](const T& value) { OnActiveValueChanged(value); });
        // Only the tab that holds the default fills an unset property, so the others can be
        // enabled earlier without opening themselves.
        if (!active.HasValue() && Value == _container->DefaultValue())
            active.Set(Value);
    }
    void OnDisable() override
    {
        const auto& active = _container->ActiveValue();
        // Falls back while still subscribed, so that this tab can hear the change and close: with
        // Value 3 and default 1, the property goes from 3 to 1. The tab that holds the default
        // leaves its own value standing.
        if (active.HasValue() && active.Value() == Value)
            active.Set(_container->DefaultValue());
        _whileEnabled.Dispose();
    }

private:
    void OnActiveValueChanged(const T& value)
    {
        _isActive = value == Value;
        TabFace::Show(Button, _isActive);
        Content->SetActive(_isActive);
    }

    IValueTabContainer<T>* _container = nullptr;
    Disposable _whileEnabled;
    bool _isActive = false;
};
