#pragma once
#include "reactive/ReactiveProperty.h"

#include <algorithm>

// What an observer learns of a member: its place, now and whenever it changes, and a token that fires when it leaves.
template <class T>
struct ObservableListMembership {
    T ListMember;
    Observable<int> Index;
    ::CancelToken CancellationToken;
};

// An ordered list for screens that keep a view for each member: made when it comes, moved when its index changes,
// removed when its token fires. Its streams serve while it lives.
template <class T>
class ObservablePile
{
public:
    // The present members in order, then each new one.
    Observable<ObservableListMembership<T>> ObserveMembership() const;
    // The members now, and after each change of who they are, except Clear. Handlers get the living list.
    Observable<std::vector<T>> ObserveMembersChanged() const;

    int Count() const { return static_cast<int>(_members.size()); }
    const T& operator[](int index) const { return _members.at(static_cast<std::size_t>(index)); }
    auto begin() const { return _members.begin(); }
    auto end() const { return _members.end(); }
    int IndexOf(const T& item) const; // -1 when there is none
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }

    void Add(T item) { Insert(Count(), std::move(item)); }
    void Insert(int index, T item);
    void Replace(int index, T item); // a new membership, even for the same member
    void RemoveAt(int index);
    bool Remove(const T& item);
    void Clear();
    // Makes the pile equal to the list. Who stays keeps its membership; only its index may change.
    template <class TCopy>
    void SnapTo(const std::vector<TCopy>& collection);

private:
    struct Membership {
        explicit Membership(int index) : Index(index) {}
        ReactiveProperty<int> Index;
        CancelSource Source;
        void End()
        {
            Index.Dispose();
            Source.Cancel();
        }
    };
    using Owned = std::shared_ptr<Membership>; // whoever is told of it may remove it meanwhile

    void CheckIndex(int index, int end) const;
    void UpdateIndices(int from);
    static ObservableListMembership<T> Describe(const T& member, const Owned& membership)
    {
        return {member, membership->Index, membership->Source.Token()};
    }

    std::vector<T> _members;
    std::vector<Owned> _memberships; // one for each member
    Subject<ObservableListMembership<T>> _added;
    Subject<std::vector<T>> _membersChanged;
};

template <class T>
Observable<ObservableListMembership<T>> ObservablePile<T>::ObserveMembership() const
{
    return MakeObservable<ObservableListMembership<T>>([this](const Ref<Subscriber<ObservableListMembership<T>>>& out) {
        for (std::size_t i = 0; i < _members.size(); ++i)
            out->Next(Describe(_members[i], _memberships[i]));
        _added.FeedInto(out, _added.Pass);
    });
}

template <class T>
Observable<std::vector<T>> ObservablePile<T>::ObserveMembersChanged() const
{
    return MakeObservable<std::vector<T>>([this](const Ref<Subscriber<std::vector<T>>>& out) {
        out->Next(_members);
        _membersChanged.FeedInto(out, _membersChanged.Pass);
    });
}

template <class T>
int ObservablePile<T>::IndexOf(const T& item) const
{
    const auto found = std::find(begin(), end(), item);
    return found == end() ? -1 : static_cast<int>(found - begin());
}

template <class T>
void ObservablePile<T>::CheckIndex(int index, int end) const
{
    if (index < 0 || index >= end)
        throw std::out_of_range("This pile has no such index.");
}

template <class T>
void ObservablePile<T>::UpdateIndices(int from)
{
    for (int index = from; index < Count(); ++index)
        Owned(_memberships[static_cast<std::size_t>(index)])->Index.Set(index);
}

template <class T>
void ObservablePile<T>::Insert(int index, T item)
{
    CheckIndex(index, Count() + 1);
    const auto membership = std::make_shared<Membership>(index);
    _members.insert(_members.begin() + index, item);
    _memberships.insert(_memberships.begin() + index, membership);
    UpdateIndices(index + 1);
    _added.Publish(Describe(item, membership));
    _membersChanged.Publish(_members);
}

template <class T>
void ObservablePile<T>::Replace(int index, T item)
{
    CheckIndex(index, Count());
    const auto place = static_cast<std::size_t>(index);
    const auto membership = std::make_shared<Membership>(index);
    _members[place] = item;
    Owned(std::exchange(_memberships[place], membership))->End();
    _added.Publish(Describe(item, membership));
    _membersChanged.Publish(_members);
}

template <class T>
void ObservablePile<T>::RemoveAt(int index)
{
    CheckIndex(index, Count());
    const Owned removed = _memberships[static_cast<std::size_t>(index)];
    _members.erase(_members.begin() + index);
    _memberships.erase(_memberships.begin() + index);
    removed->End();
    UpdateIndices(index);
    _membersChanged.Publish(_members);
}

template <class T>
bool ObservablePile<T>::Remove(const T& item)
{
    const int index = IndexOf(item);
    if (index >= 0)
        RemoveAt(index);
    return index >= 0;
}

template <class T>
void ObservablePile<T>::Clear()
{
    _members.clear();
    for (const Owned& membership : std::exchange(_memberships, {}))
        membership->End();
}

template <class T>
template <class TCopy>
void ObservablePile<T>::SnapTo(const std::vector<TCopy>& collection)
{
    std::vector<T> members;
    std::vector<Owned> memberships, added;
    for (const TCopy& wanted : collection) { // each claims the first equal member that is still free
        const auto found = std::find_if(begin(), end(), [&](const T& member) { return wanted == member; }) - begin();
        members.push_back(T(wanted));
        if (found == Count()) {
            added.push_back(std::make_shared<Membership>(static_cast<int>(memberships.size())));
            memberships.push_back(added.back());
        } else {
            memberships.push_back(_memberships[static_cast<std::size_t>(found)]);
            _members.erase(_members.begin() + found);
            _memberships.erase(_memberships.begin() + found);
        }
    }
    // All is in its place before anybody hears of it, as who hears may change the pile.
    const std::vector<Owned> dropped = std::exchange(_memberships, memberships);
    _members = members;
    for (const Owned& membership : dropped)
        membership->End();
    UpdateIndices(0);
    for (std::size_t i = 0, next = 0; next < added.size(); ++i)
        if (memberships[i] == added[next])
            _added.Publish(Describe(members[i], added[next++]));
    if (!dropped.empty() || !added.empty())
        _membersChanged.Publish(_members);
}
