/*
 * Keeps a list of ids with handles to views, and runs a view's life through two functions given at
 * construction. Spawn calls the first and enters what it returns; Destroy calls the second and
 * takes the entry out. A handle can go empty before its entry is removed, so lookups and searches
 * test the view and pass over those that are gone. Finding an id walks the list from the front, so
 * its cost grows with the number of entries.
 */
#pragma once
#include "arena/battle/FixUtil.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <vector>

// The views of one kind of entity, by the entity's global id, in the order in which they came. Knows how a view is made
// and how it is ended.
template <class TSim, class TPres>
class ArenaObjectDict
{
public:
    using SpawnFunc = std::function<TPres*(const TSim& entity)>; // null: the entity has no view
    using DestroyFunc = std::function<void(TPres& view)>;

    // Neither function may be empty: calling an empty std::function throws std::bad_function_call.
    ArenaObjectDict(std::string kind, SpawnFunc spawn, DestroyFunc destroy)
        : _kind(std::move(kind)), _spawn(std::move(spawn)), _destroy(std::move(destroy))
    {
    }

    TPres* Spawn(const TSim& entity, bool spawnInPosition);
    void Destroy(std::uint64_t globalId);
    // Ends the views for whose entity this says no.
    template <class IsAlive>
    void DestroyAllBut(IsAlive isAlive);

    TPres* TryGet(std::uint64_t globalId) const;
    TPres* TryGet(const TSim& entity) const { return TryGet(entity.Ref.GlobalId); }
    std::vector<TPres*> All() const;

    // The first of equals; a view exactly at the distance counts.
    template <class Condition>
    TPres* TryGetNearestConditional(const Vector3& place, std::optional<float> maxDistance, Condition condition) const;
    TPres* TryGetNearest(const Vector3& place, float maxDistance) const
    {
        return TryGetNearestConditional(place, maxDistance, [](const TPres&) { return true; });
    }
    template <class Condition>
    TPres* TryGetFirstConditional(Condition condition) const;

private:
    struct Entry {
        std::uint64_t GlobalId;
        Handle<TPres> View; // some end by themselves
    };
    auto Find(std::uint64_t globalId) const { return std::ranges::find(_entries, globalId, &Entry::GlobalId); }

    std::string _kind;
    SpawnFunc _spawn;
    DestroyFunc _destroy;
    std::vector<Entry> _entries;
};

template <class TSim, class TPres>
TPres* ArenaObjectDict<TSim, TPres>::Spawn(const TSim& entity, bool spawnInPosition)
{
    TPres* view = _spawn(entity);
    // A null view is not entered, and an entry already there for this id stays as it was.
    if (!view) {
        Log::Error("Failed to construct " + _kind);
        return nullptr;
    }
    // Otherwise the view stays where the spawn function put it.
    if (spawnInPosition)
        view->Object().SetPosition(FixUtil::ToVec3(entity.Position));
    // A known id keeps its place in the order and only gets the new view; a new one goes to the
    // end. The write goes by index because Find, being const, gives an iterator that cannot be
    // written through.
    const auto place = Find(entity.Ref.GlobalId);
    if (place == _entries.end())
        _entries.push_back({entity.Ref.GlobalId, view});
    else
        _entries[static_cast<std::size_t>(place - _entries.begin())].View = view;
    return view;
}

template <class TSim, class TPres>
void ArenaObjectDict<TSim, TPres>::Destroy(std::uint64_t globalId)
{
    const auto place = Find(globalId);
    if (place == _entries.end()) {
        Log::Information(Format("Could not find arena object with ID: {0}", globalId));
        return;
    }
    if (TPres* view = place->View.Get())
        _destroy(*view);
    // Erased by id and not through the iterator, which would be invalid if the callback had added
    // or removed entries. An entry whose view had already gone is dropped here too.
    std::erase_if(_entries, [globalId](const Entry& entry) { return entry.GlobalId == globalId; });
}

template <class TSim, class TPres>
template <class IsAlive>
void ArenaObjectDict<TSim, TPres>::DestroyAllBut(IsAlive isAlive)
{
    // The index moves on only past a survivor, because Destroy closes the gap: with ids 7, 8, 9
    // and 8 dead, i stays at 1 and meets 9 next.
    for (std::size_t i = 0; i < _entries.size();)
        if (isAlive(_entries[i].GlobalId))
            ++i;
        else
            Destroy(_entries[i].GlobalId);
}

template <class TSim, class TPres>
TPres* ArenaObjectDict<TSim, TPres>::TryGet(std::uint64_t globalId) const
{
    const auto place = Find(globalId);
    return place == _entries.end() ? nullptr : place->View.Get();
}

template <class TSim, class TPres>
std::vector<TPres*> ArenaObjectDict<TSim, TPres>::All() const
{
    // The list is a copy, so entries may come and go while a caller walks it, but its raw pointers
    // do not notice when a view ends.
    std::vector<TPres*> views;
    for (const Entry& entry : _entries)
        if (TPres* view = entry.View.Get())
            views.push_back(view);
    return views;
}

template <class TSim, class TPres>
template <class Condition>
TPres* ArenaObjectDict<TSim, TPres>::TryGetNearestConditional(const Vector3& place, std::optional<float> maxDistance,
                                                              Condition condition) const
{
    TPres* nearest = nullptr;
    float best = std::numeric_limits<float>::max();
    for (const Entry& entry : _entries) {
        TPres* view = entry.View.Get();
        if (!view || !condition(*view))
            continue;
        const float distance = Distance(view->Object().Position(), place);
        // With views at 3, 5 and 3 and a limit of 4, the first 3 is taken, 5 is too far, and the
        // second 3 is not nearer. Without a limit only the comparison with the best counts.
        if (distance >= best || (maxDistance && distance > *maxDistance))
            continue;
        nearest = view;
        best = distance;
    }
    return nearest;
}

template <class TSim, class TPres>
template <class Condition>
TPres* ArenaObjectDict<TSim, TPres>::TryGetFirstConditional(Condition condition) const
{
    // The list itself is being walked, so the condition must not spawn or destroy in this
    // dictionary.
    for (const Entry& entry : _entries)
        if (TPres* view = entry.View.Get(); view && condition(*view))
            return view;
    return nullptr;
}
