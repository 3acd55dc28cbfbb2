#include "engine/animation/NameNumber.h"
#include <map>
#include <string>

int NameNumber(std::string_view name)
{
    static std::map<std::string, int, std::less<>> numbers;
    auto found = numbers.find(name);
    return found != numbers.end() ? found->second : numbers.emplace(name, int(numbers.size()) + 1).first->second;
}
