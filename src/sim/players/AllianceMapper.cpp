/*
 * Keeps two lists of directed declarations, allies and belligerents, and answers queries from
 * them. Both Add methods look for conflicts first and write through Declare last, so a refusal
 * leaves the lists as they were. A one-way declaration of 1 towards 2 makes GetAllianceInfo(1, 2)
 * Allied, while (2, 1) stays Neutral until 2 declares something itself.
 */
#include "sim/players/AllianceMapper.h"

#include "base/Text.h"

#include <algorithm>
#include <stdexcept>

namespace QvSim
{

namespace
{
[[noreturn]] void Refuse(std::string_view reason, TeamNumber from, TeamNumber to)
{
    throw std::invalid_argument(Format(reason, from, to));
}
} // namespace

AllianceInfo AllianceMapper::GetAllianceInfo(TeamNumber from, TeamNumber to) const
{
    if (from == to || IsDeclaredAlly(from, to))
        return {from, to, AllianceStatus::Allied};
    return {from, to, IsDeclaredBelligerent(from, to) ? AllianceStatus::Belligerent : AllianceStatus::Neutral};
}

void AllianceMapper::AddDeclaredAlly(TeamNumber a, TeamNumber b, bool isMutual)
{
    if (a == b)
        Refuse("Tried declaring ally when team numbers '{0}' and '{1}' are identical", a, b);
    if (IsDeclaredBelligerent(a, b))
        Refuse("Tried declaring ally when teams '{0}' and '{1}' are already registered belligerents", a, b);
    if (IsDeclaredAlly(a, b))
        Refuse("Tried declaring ally when teams '{0}' and '{1}' are already registered allies", a, b);
    // The other direction counts only for a mutual declaration. If 2 is already allied to 1, a
    // mutual call for 1 and 2 throws and does not add the missing half.
    if (isMutual) {
        if (IsDeclaredBelligerent(b, a))
            Refuse("Tried declaring ally when teams '{0}' is already belligerent towards team '{1}'", b, a);
        if (IsDeclaredAlly(b, a))
            Refuse("Tried declaring ally when teams '{0}' is already allied to team '{1}'", b, a);
    }
    Declare(AllDeclaredAllies, a, b);
    if (isMutual)
        Declare(AllDeclaredAllies, b, a);
}

void AllianceMapper::AddDeclaredBelligerent(TeamNumber a, TeamNumber b, bool isMutual)
{
    if (a == b)
        Refuse("Tried declaring belligerent when team numbers '{0}' and '{1}' are identical", a, b);
    // Run for both directions before the first Declare; checking the second one later could leave
    // half a mutual declaration behind.
    const auto check = [this](TeamNumber from, TeamNumber to) {
        if (IsDeclaredBelligerent(from, to))
            Refuse("Tried declaring belligerent when teams '{0}' and '{1}' are already registered belligerents", from,
                   to);
        if (IsDeclaredAlly(from, to))
            Refuse("Tried declaring belligerent when teams '{0}' and '{1}' are already registered allies", from, to);
    };
    check(a, b);
    if (isMutual)
        check(b, a);
    Declare(AllDeclaredBelligerents, a, b);
    if (isMutual)
        Declare(AllDeclaredBelligerents, b, a);
}

// The result points into the list itself, so a new declaring team, which may move the entries, can
// leave it dangling.
const std::vector<TeamNumber>* AllianceMapper::Find(const Declarations& declarations, TeamNumber a)
{
    const auto place = std::ranges::find(declarations, a, &Declarations::value_type::first);
    return place == declarations.end() ? nullptr : &place->second;
}

bool AllianceMapper::HasDeclared(const Declarations& declarations, TeamNumber a, TeamNumber b)
{
    const std::vector<TeamNumber>* others = Find(declarations, a);
    return others && std::ranges::find(*others, b) != others->end();
}

void AllianceMapper::Declare(Declarations& declarations, TeamNumber a, TeamNumber b)
{
    auto place = std::ranges::find(declarations, a, &Declarations::value_type::first);
    // A new team goes to the end, which keeps the order of first declarations. The iterator is
    // taken anew because inserting invalidates the old one.
    if (place == declarations.end())
        place = declarations.insert(place, {a, {}});
    place->second.push_back(b);
}

} // namespace QvSim
