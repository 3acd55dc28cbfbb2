#include "data/maps/MapFiles.h"

#include "base/Files.h"
#include "base/LetterCase.h"

#include <algorithm>

namespace QvEd::MapFiles
{
namespace
{
constexpr std::string_view Prefix = "map_";
constexpr std::string_view Extension = ".json";

bool HasExtension(std::string_view file)
{
    return EqualsIgnoringCase(file.substr(file.size() - std::min(file.size(), Extension.size())), Extension);
}
} // namespace

std::string Folder()
{
    return Files::PlayerFolder() + "/data_game_content/maps";
}

Result<std::string> PathFor(const std::string& mapName)
{
    const bool hasMark = std::ranges::any_of(mapName, [](unsigned char c) { return c < ' ' || c == '/' || c == '\\'; });
    if (mapName.empty() || hasMark || mapName.find("..") != std::string::npos)
        return Refusal("A map's name is one word or more, without slashes or \"..\".");

    std::string file = mapName;
    if (!file.ends_with(Extension))
        file += Extension;
    if (!file.starts_with(Prefix))
        file.insert(0, Prefix);
    return Folder() + "/" + file;
}

std::string NameOf(const std::string& path)
{
    std::string file = path.substr(path.rfind('/') + 1);
    if (HasExtension(file))
        file.resize(file.size() - Extension.size());
    return file.starts_with(Prefix) ? file.substr(Prefix.size()) : file;
}

std::vector<std::string> List()
{
    std::vector<std::string> paths;
    for (const std::string& file : Files::List(Folder()))
        if (file.starts_with(Prefix) && HasExtension(file))
            paths.push_back(Folder() + "/" + file);
    return paths;
}
} // namespace QvEd::MapFiles
