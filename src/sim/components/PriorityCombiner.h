#pragma once
#include <algorithm>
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
    // Whoever wishes keeps one of these to change the wish or to withdraw it. The combiner has to stay where it is.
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
        Handle(PriorityCombiner& combiner, int id) : _combiner(&combiner), _id(id) {}

        PriorityCombiner* _combiner = nullptr;
        int _id = 0;
    };

    std::function<void(const T&)> OnCurrentValueChanged;
    std::function<void()> OnAllValuesRemoved;

    const T* CurrentValue() const { return _wishes.empty() ? nullptr : &_wishes.front().Value; }

    Handle Add(const T& value, int priority)
    {
        const int id = _nextId++;
        const auto place = std::ranges::find_if(_wishes, [=](const Wish& wish) { return wish.Priority < priority; });
        _wishes.insert(place, Wish{id, value, priority});
        UpdateActive();
        return Handle(*this, id);
    }
    void Clear() // what was given out before finds nothing any more
    {
        _wishes.clear();
        UpdateActive();
    }

private:
    static constexpr int None = -1;
    struct Wish {
        int Id;
        T Value;
        int Priority;
    };
    void UpdateValue(int id, const T& value)
    {
        const auto wish = std::ranges::find(_wishes, id, &Wish::Id);
        if (wish == _wishes.end())
            return;
        wish->Value = value;
        if (wish == _wishes.begin() && OnCurrentValueChanged)
            OnCurrentValueChanged(value);
    }
    void Remove(int id)
    {
        if (std::erase_if(_wishes, [id](const Wish& wish) { return wish.Id == id; }) > 0)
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
    int _nextId = 0;
    int _activeId = None;
};

} // namespace QvSim
