#include "look/windows/OpenList.h"

#include <algorithm>
#include <vector>

namespace
{
struct Open {
    IModalUI* Who;
    const void* Keeper;
};
std::vector<Open> All;

const Open* FindLast(const auto& isWanted)
{
    const auto found = std::find_if(All.rbegin(), All.rend(), isWanted);
    return found == All.rend() ? nullptr : &*found;
}
} // namespace

void OpenList::Add(IModalUI& element, Keeper keeper)
{
    All.push_back({&element, keeper});
}

bool OpenList::Remove(const IModalUI& element, Keeper keeper)
{
    const auto found =
        std::ranges::find_if(All, [&](const Open& open) { return open.Who == &element && open.Keeper == keeper; });
    if (found == All.end())
        return false;
    All.erase(found);
    return true;
}

IModalUI* OpenList::Last(Keeper keeper)
{
    const Open* last = FindLast([keeper](const Open& open) { return open.Keeper == keeper; });
    return last ? last->Who : nullptr;
}

int OpenList::Count(Keeper keeper)
{
    return static_cast<int>(std::ranges::count(All, keeper, &Open::Keeper));
}

bool OpenList::IsLater(Keeper one, Keeper other)
{
    const Open* last = FindLast([=](const Open& open) { return open.Keeper == one || open.Keeper == other; });
    return last && last->Keeper == one;
}
