#pragma once
#include "reactive/Event.h"

#include <functional>

template <class T>
struct SortedListMutation {
    enum class ChangeType { ElementAdded, ElementRemoved };

    ChangeType Change;
    bool FirstChanged; // another element stands first now
    bool LastChanged;
    T Element; // that came or went
};

// A short list in the order of its comparison, whose owner mostly cares for one end: the layer of highest priority.
// Elements of equal rank stand in the order in which they came.
template <class T>
class SortedList
{
public:
    using Comparison = std::function<int(const T&, const T&)>; // below 0: the first goes before the second

    explicit SortedList(Comparison comparison) : _compare(std::move(comparison)) {}

    Event<const SortedListMutation<T>&> OnMutation; // the list has changed already

    int Count() const { return static_cast<int>(_list.size()); }
    const T& operator[](int index) const { return _list.at(static_cast<std::size_t>(index)); }
    auto begin() const { return _list.begin(); }
    auto end() const { return _list.end(); }
    T First() const { return _list.empty() ? T() : _list.front(); }
    T Last() const { return _list.empty() ? T() : _list.back(); }

    void Add(T item)
    {
        const std::vector<T> before = _list;
        _list.push_back(item);
        Finish(before, SortedListMutation<T>::ChangeType::ElementAdded, item);
    }
    void Remove(const T& item) // the first that equals it, if any
    {
        const auto found = std::find(_list.begin(), _list.end(), item);
        if (found == _list.end())
            return;
        const std::vector<T> before = _list;
        const T removed = std::move(*found);
        _list.erase(found);
        Finish(before, SortedListMutation<T>::ChangeType::ElementRemoved, removed);
    }

private:
    void Finish(const std::vector<T>& before, typename SortedListMutation<T>::ChangeType change, const T& element)
    {
        // All of it each time: ranks may have changed meanwhile.
        for (auto next = _list.begin(); next != _list.end(); ++next) {
            const auto place = std::upper_bound(_list.begin(), next, *next,
                                                [this](const T& a, const T& b) { return _compare(a, b) < 0; });
            std::rotate(place, next, next + 1);
        }
        const bool wasOrIsEmpty = before.empty() || _list.empty();
        OnMutation.Publish({change, wasOrIsEmpty || !(before.front() == _list.front()),
                            wasOrIsEmpty || !(before.back() == _list.back()), element});
    }

    std::vector<T> _list;
    Comparison _compare;
};
