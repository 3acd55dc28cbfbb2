#pragma once

#include "data/Record.h"

#include <functional>
#include <map>
#include <ranges>
#include <utility>

namespace Data
{
void LogMissingKey();

// All design records of one kind, by resource id. Filled once at start-up, read only from then on.
template <class T>
class DataGroup
{
public:
    // Of several records with one key `TryGet` finds the last, and `AllDataValues` has them all.
    void Add(const std::string& key, Record<T> record)
    {
        _values.push_back(record);
        const auto [place, isNew] = _places.try_emplace(key, _pairs.size());
        if (isNew)
            _pairs.emplace_back(key, std::move(record));
        else
            _pairs[place->second].second = std::move(record);
    }

    // The record, or none. Case counts. An empty key is an error in the log.
    Record<T> TryGet(std::string_view key) const
    {
        if (key.empty())
            LogMissingKey();
        const auto place = _places.find(key);
        return place == _places.end() ? nullptr : _pairs[place->second].second;
    }

    int Count() const { return static_cast<int>(_pairs.size()); } // of keys

    // Oldest key first, with its last record.
    const std::vector<std::pair<std::string, Record<T>>>& AllPairs() const { return _pairs; }
    auto AllKeys() const { return std::views::keys(_pairs); }
    // Every record that was ever added, in that order.
    const std::vector<Record<T>>& AllDataValues() const { return _values; }

private:
    std::vector<std::pair<std::string, Record<T>>> _pairs;
    std::map<std::string, std::size_t, std::less<>> _places;
    std::vector<Record<T>> _values;
};
} // namespace Data
