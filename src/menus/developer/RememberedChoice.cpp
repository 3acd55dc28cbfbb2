#include "menus/developer/RememberedChoice.h"

#include "base/Preferences.h"
#include "look/widgets/Dropdown.h"

#include <algorithm>

void RememberChoice(Dropdown& dropdown, const std::vector<std::string>& values, Preferences& preferences,
                    const std::string& key, bool allowNone)
{
    if (values.empty())
        return;
    dropdown.Add(NoChoice);
    dropdown.Add(values);
    const auto found = std::ranges::find(values, preferences.GetText(key));
    dropdown.SetQuietly(found == values.end() ? (allowNone ? 0 : 1) : int(found - values.begin()) + 1);
    dropdown.OnChanged.Subscribe([&preferences, key, &dropdown](int) { preferences.Set(key, dropdown.Label()); });
}

std::string ChosenIn(const Dropdown& dropdown)
{
    return dropdown.Get() > 0 ? dropdown.Label() : "";
}
