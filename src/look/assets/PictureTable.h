#pragma once
#include "engine/draw/Picture.h"
#include "reactive/Task.h"

#include <string>

class ArenaMaterialBlockDictionary;
class Assets;

// The pictures of one kind of record, by the record's id.
class PictureTable
{
public:
    PictureTable(Assets& assets, ArenaMaterialBlockDictionary& tints, std::string folder, const char* shown = "icon")
        : _assets(assets), _tints(tints), _folder(std::move(folder)), _shown(shown)
    {
    }

    PicturePtr TryGet(const std::string& id) const; // or none, and a line in the log
    // In the colour of its owner, where it has a place for it. Drawn once for all who ask.
    PicturePtr TryGet(const std::string& id, const Color& owner) const;
    Task<> Load(std::string id) const; // the same, ahead of time

private:
    Assets& _assets;
    ArenaMaterialBlockDictionary& _tints;
    std::string _folder; // where their addresses begin
    const char* _shown;  // what they are pictures of, for the log
};
