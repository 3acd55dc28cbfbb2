#include "sim/effects/AppliedStatusEffects.h"

#include <algorithm>

namespace QvSim
{
namespace
{
constexpr std::size_t UsualElements = 2;
constexpr std::size_t UsualGroups = 4;

// Of equals, the lowest is the one that came first and the highest the one that came last. The two other ways to
// combine have no rule yet, so nothing of such groups is applied.
StatusEffectElement* FindChosen(const std::vector<StatusEffectElement*>& elements, StatusEffectElementCombineType way)
{
    const auto isWeaker = [](const StatusEffectElement* a, const StatusEffectElement* b) {
        return a->CompareValue < b->CompareValue;
    };
    if (elements.empty())
        return nullptr;
    if (way == StatusEffectElementCombineType::Lowest)
        return *std::min_element(elements.begin(), elements.end(), isWeaker);
    if (way == StatusEffectElementCombineType::Highest)
        return *std::max_element(elements.rbegin(), elements.rend(), isWeaker);
    return nullptr;
}
} // namespace

AppliedStatusEffects::AppliedStatusEffects(IStatusEffectable& holder, std::size_t room)
    : _holder(holder), _places(room), _groups(std::min(room, UsualGroups))
{
    for (Place& place : _places)
        place.Effect.Elements.reserve(UsualElements);
    for (Group& group : _groups)
        group.Elements.reserve(room);
    _freePlaces.reserve(room);
    _ungrouped.reserve(room * UsualElements);
}

StatusEffect* AppliedStatusEffects::TryGetEffect(StatusEffectHandle source)
{
    for (int i = 0; i < _placeCount; ++i)
        if (Place& place = _places[i]; place.IsTaken && place.Effect.Handle == source)
            return &place.Effect;
    return nullptr;
}

StatusEffect* AppliedStatusEffects::Add(StatusEffectHandle source, const StatusEffectDI& data, Fixed lingerSeconds,
                                        int damageInputValue)
{
    if (HasEffect(source))
        return nullptr;
    int index = _placeCount;
    if (_freePlaces.empty()) {
        if (static_cast<std::size_t>(++_placeCount) > _places.size())
            _places.emplace_back();
    } else {
        index = _freePlaces.back();
        _freePlaces.pop_back();
    }
    Place& place = _places[index];
    place.IsTaken = true;
    place.Effect.Configure(source, data, lingerSeconds, damageInputValue);
    for (StatusEffectElement& element : place.Effect.Elements)
        AddElement(element);
    if (OnAdded)
        OnAdded(place.Effect);
    return &place.Effect;
}

void AppliedStatusEffects::Remove(StatusEffectHandle source)
{
    for (int i = 0; i < _placeCount; ++i)
        if (Place& place = _places[i]; place.IsTaken && place.Effect.Handle == source) {
            RemoveElements(place.Effect);
            Free(i);
            return;
        }
}

void AppliedStatusEffects::Clear()
{
    for (int i = 0; i < _placeCount; ++i)
        if (Place& place = _places[i]; place.IsTaken) {
            RemoveElements(place.Effect);
            place.IsTaken = false;
        }
    _placeCount = 0;
    _freePlaces.clear();
    _groupCount = 0;
    _ungrouped.clear();
}

void AppliedStatusEffects::Update(Fixed deltaSeconds)
{
    if (_placeCount == static_cast<int>(_freePlaces.size()))
        return;
    for (int i = 0; i < _placeCount; ++i)
        if (Place& place = _places[i]; place.IsTaken)
            place.Effect.Update(deltaSeconds);
    for (int i = 0; i < _placeCount; ++i)
        if (Place& place = _places[i]; place.IsTaken && place.Effect.WantsRemoval) {
            RemoveElements(place.Effect);
            Free(i);
        }

    for (StatusEffectElement* element : _ungrouped)
        element->Update(_holder, deltaSeconds);
    for (int i = 0; i < _groupCount; ++i) {
        const Group& group = _groups[i];
        if (group.IsStack()) {
            for (StatusEffectElement* element : group.Elements)
                element->Update(_holder, deltaSeconds);
        } else if (group.Applied) {
            group.Applied->Update(_holder, deltaSeconds);
        }
    }
}

AppliedStatusEffects::Group* AppliedStatusEffects::TryGetGroup(const std::string& id)
{
    for (int i = 0; i < _groupCount; ++i)
        if (Group& group = _groups[i]; group.First->GroupId == id)
            return &group;
    return nullptr;
}

AppliedStatusEffects::Group& AppliedStatusEffects::AddGroup(const StatusEffectElementDI& first)
{
    if (static_cast<std::size_t>(++_groupCount) > _groups.size())
        _groups.emplace_back();
    Group& group = _groups[_groupCount - 1];
    group.First = &first;
    group.Elements.clear();
    group.Applied = nullptr;
    return group;
}

void AppliedStatusEffects::Choose(Group& group)
{
    StatusEffectElement* chosen = FindChosen(group.Elements, group.First->Combine);
    StatusEffectElement* last = std::exchange(group.Applied, chosen);
    if (chosen == last)
        return;
    if (last)
        last->Remove();
    if (chosen)
        chosen->ApplyTo(_holder);
}

void AppliedStatusEffects::AddElement(StatusEffectElement& element)
{
    if (element.Data->GroupId.empty()) {
        _ungrouped.push_back(&element);
        element.ApplyTo(_holder);
        return;
    }
    Group* found = TryGetGroup(element.Data->GroupId);
    Group& group = found ? *found : AddGroup(*element.Data);
    group.Elements.push_back(&element);
    if (group.IsStack())
        element.ApplyTo(_holder);
    else
        Choose(group);
}

void AppliedStatusEffects::RemoveElement(StatusEffectElement& element)
{
    if (element.Data->GroupId.empty()) {
        std::erase(_ungrouped, &element);
        element.Remove();
        return;
    }
    Group& group = *TryGetGroup(element.Data->GroupId);
    std::erase(group.Elements, &element);
    if (group.IsStack())
        element.Remove();
    else if (group.Applied == &element)
        Choose(group);
}

void AppliedStatusEffects::RemoveElements(StatusEffect& effect)
{
    for (StatusEffectElement& element : effect.Elements)
        RemoveElement(element);
    if (OnRemoved)
        OnRemoved(effect);
}

void AppliedStatusEffects::Free(int place)
{
    _places[place].IsTaken = false;
    _freePlaces.push_back(place);
}

} // namespace QvSim
