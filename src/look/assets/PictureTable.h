#pragma once
#include "engine/draw/Picture.h"
#include "reactive/Task.h"

#include <string>

class Assets;

// The pictures of one kind of record, by the record's id.
class PictureTable
{
public:
    PictureTable(Assets& assets, std::string folder) : _assets(assets), _folder(std::move(folder)) {}

    PicturePtr TryGet(const std::string& id) const; // or none, and a line in the log
    Task<> Load(std::string id) const;              // the same, ahead of time

private:
    Assets& _assets;
    std::string _folder; // where their addresses begin
};
