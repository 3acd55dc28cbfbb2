#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What stands in the game's content folder: each asset's address, labels, kind and file. The build writes it.
class Catalogue
{
public:
    enum class Kind { Text, Bytes, Record, Picture, Sound };

    struct Entry {
        std::string Address;
        Catalogue::Kind Kind = Kind::Bytes;
        int Width = 0; // of a picture, in pixels; 0: its own size
        int Height = 0;
        std::string File; // below the content folder
        std::vector<std::string> Labels;

        std::string Name() const { return Address.substr(Address.rfind('/') + 1); }
    };

    static constexpr const char* FileName = "catalogue.txt";

    // None when a line does not read; the log then names it.
    static std::optional<Catalogue> Read(std::string_view text);
    std::string Write() const;

    // False when the address is taken.
    bool Add(Entry entry);

    const Entry* Find(std::string_view address) const;
    // In catalogue order; empty for an unknown label.
    std::vector<const Entry*> Labelled(std::string_view label) const;
    std::vector<const Entry*> Labelled(std::string_view label, Kind kind) const;
    const std::vector<Entry>& Entries() const { return _entries; }

private:
    std::vector<Entry> _entries;
    std::map<std::string, std::size_t, std::less<>> _places;
};
