#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <utility>
#include <vector>

namespace QvSim
{

// Collects what several parts wish of one value, and shows the wish of the highest priority; of equal ones, the oldest.
template <class T>
class PriorityCombiner
{
public:
    // Whoever wishes keeps one of these to change the wish or to withdraw it.
    class Handle
    {
    public:
        Handle() = default;
        bool IsValid() const { return _combiner != nullptr; }
        void UpdateValue(const T& value)
        {
            if (_combiner)
                _combiner->UpdateValue(_id, value);
        }
        void Finish()
        {
            if (_combiner)
                std::exchange(_combiner, nullptr)->Remove(_id);
        }

    private:
        friend PriorityCombiner;
        Handle(PriorityCombiner& combiner, std::int32_t id) : _combiner(&combiner), _id(id) {}

        PriorityCombiner* _combiner = nullptr;
        std::int32_t _id = 0;
    };

    PriorityCombiner() { _wishes.reserve(4); }

    std::function<void(const T&)> OnCurrentValueChanged;
    std::function<void()> OnAllValuesRemoved;

    const T* CurrentValue() const { return _wishes.empty() ? nullptr : &_wishes.front().Value; }

    Handle Add(const T& value, int priority)
    {
        const std::int32_t id = _nextId++;
        const auto place = std::find_if(_wishes.begin(), _wishes.end(),
                                        [priority](const Wish& wish) { return wish.Priority < priority; });
        _wishes.insert(place, Wish{id, value, priority});
        UpdateActive();
        return Handle(*this, id);
    }
    void Clear() // handles given out before must not be used any more: ids start afresh
    {
        _wishes.clear();
        _nextId = 0;
        UpdateActive();
    }

private:
    static constexpr std::int32_t None = -1;
    struct Wish {
        std::int32_t Id;
        T Value;
        int Priority;
    };
    auto Find(std::int32_t id)
    {
        return std::find_if(_wishes.begin(), _wishes.end(), [id](const Wish& wish) { return wish.Id == id; });
    }
    void UpdateValue(std::int32_t id, const T& value)
    {
        const auto wish = Find(id);
        if (wish == _wishes.end())
            return;
        wish->Value = value;
        if (wish == _wishes.begin() && OnCurrentValueChanged)
            OnCurrentValueChanged(value);
    }
    void Remove(std::int32_t id)
    {
        const auto wish = Find(id);
        if (wish == _wishes.end())
            return;
        _wishes.erase(wish);
        UpdateActive();
    }
    void UpdateActive()
    {
        if (_wishes.empty()) {
            _activeId = None;
            if (OnAllValuesRemoved)
                OnAllValuesRemoved();
        } else if (std::exchange(_activeId, _wishes.front().Id) != _wishes.front().Id && OnCurrentValueChanged) {
            OnCurrentValueChanged(_wishes.front().Value);
        }
    }

    std::vector<Wish> _wishes; // highest priority first
    std::int32_t _nextId = 0;
    std::int32_t _activeId = None;
};

} // namespace QvSim
