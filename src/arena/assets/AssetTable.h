#pragma once
#include <map>
#include <string>
#include <string_view>

// Loaded assets by their ids.
template <class T>
class AssetTable
{
public:
    const T& TryGet(std::string_view id) const // an empty one when there is none
    {
        static const T none{};
        const auto found = _assets.find(id);
        return found == _assets.end() ? none : found->second;
    }
    void Set(std::string id, T asset) { _assets.insert_or_assign(std::move(id), std::move(asset)); }
    const std::map<std::string, T, std::less<>>& All() const { return _assets; }

private:
    std::map<std::string, T, std::less<>> _assets;
};
