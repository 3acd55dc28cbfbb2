#include "engine/animation/NameKey.h"
#include <map>
#include <string>

NameKey::NameKey(std::string_view name)
{
    static std::map<std::string, int, std::less<>> numbers{{"", 0}};
    auto found = numbers.find(name);
    _number = found != numbers.end() ? found->second : numbers.emplace(name, int(numbers.size())).first->second;
}
