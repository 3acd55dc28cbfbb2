/*
 * Holds the edited map with the path of its file, and tracks whether its present state is saved or
 * at least kept for the next start. A change to a tile or an object clears both flags through
 * NoteChange; a successful Save, or showing another map, marks it saved and removes the file of
 * kept changes. Creating and opening do all their checks before they touch the map or the path, so
 * a refusal leaves both as they were.
 */
#include "editor/map/MapEditorSession.h"

#include "base/Files.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "data/maps/MapFiles.h"
#include "data/maps/SerializedMapData.h"

#include <filesystem>

namespace QvEd
{
namespace
{
constexpr int FirstSide = 10;

// Holds the name and not the path, which PathFor builds anew when the changes are shown again.
struct KeptChanges {
    std::string Name; // of the map; empty: it has none
    JsonText Map;
    using Fields = FieldsOf<&KeptChanges::Name, &KeptChanges::Map>;
};
std::string FileOfKeptChanges()
{
    return MapFiles::Folder() + "/unsaved.json";
}

SerializedMapData EmptyMap(int width, int depth)
{
    return {.version = SerializedMapData::CurrentVersion, .width = width, .depth = depth};
}

Refusal<std::string> Refused(std::string why, const std::string& logged)
{
    Log::Warning(logged);
    return {std::move(why)};
}
Refusal<std::string> Refused(std::string why)
{
    // Copied first, because the other overload takes the text by move: a mere reference would log
    // a string that has been emptied.
    const std::string logged = why;
    return Refused(std::move(why), logged);
}
} // namespace

MapEditorSession::MapEditorSession(std::vector<std::string> mapsOfTheGame) : _mapsOfTheGame(std::move(mapsOfTheGame))
{
    // Shown before the subscriptions below, so that filling the first map can't count as a change
    // of the designer's.
    _map.Show(EmptyMap(FirstSide, FirstSide));
    _map.Tiles.OnTileChanged.Subscribe([this] { NoteChange(); });
    for (Event<MapObjectBase&>* change : {&_map.Objects.OnCreated, &_map.Objects.OnRemoved, &_map.Objects.OnChanged})
        change->Subscribe([this] { NoteChange(); });
    ShowKeptChanges();
}

Result<std::string> MapEditorSession::PathForNew(const std::string& mapname) const
{
    const Result<std::string> path = MapFiles::PathFor(mapname);
    if (!path)
        return path;
    // Read back from the path, so that the name compared with those of the game is the one that
    // the file would bear.
    const std::string name = MapFiles::NameOf(*path);
    if (std::filesystem::exists(*path) || std::ranges::find(_mapsOfTheGame, name) != _mapsOfTheGame.end())
        return Refused(Format("There is a map called {0} already.", name),
                       Format("Map with that file path already exists ({0})", *path));
    return path;
}

Result<std::string> MapEditorSession::TryCreateNewMap(const std::string& mapname, int width, int depth)
{
    const Result<std::string> path = PathForNew(mapname);
    if (!path)
        return path;
    if (!IsMapSize(width, depth))
        return Refused(Format("A map is 1 to {0} tiles wide and deep.", SerializedMapData::GreatestSide));
    Log::Information(Format("Creating new map: '{0}' - {1} x {2}", *path, width, depth));
    Show(EmptyMap(width, depth), *path);
    return path;
}

Result<std::string> MapEditorSession::TryNameMap(const std::string& mapname)
{
    const Result<std::string> path = PathForNew(mapname);
    // Only the path changes. No file is written, and whether the map counts as saved stays as it
    // was.
    if (path)
        _filepath.Set(*path);
    return path;
}

Result<std::string> MapEditorSession::TryLoadMapPath(const std::string& filepath)
{
    Log::Information("Opening map: " + filepath);
    const auto text = Files::Read(filepath);
    if (!text)
        return Refused(Format("The file of the map {0} can't be read.", MapFiles::NameOf(filepath)));
    const Result<SerializedMapData> map = ReadMapDocument(*text);
    if (!map)
        return Refused(Format("{0} can't be opened. {1}", MapFiles::NameOf(filepath), map.Why()),
                       Format("Failed to deserialize map: {0}. {1}", filepath, map.Why()));
    Log::Information("Deserialized map.");
    Show(*map, filepath);
    return filepath;
}

void MapEditorSession::Show(const SerializedMapData& map, std::string filepath)
{
    _map.Show(map);
    _filepath.Set(std::move(filepath));
    // Comes after the map is shown, since events from its tiles and objects would clear the flags
    // again, and before OnMapChanged, so that listeners already find the map saved.
    NoteSaved();
    OnMapChanged.Publish();
}

void MapEditorSession::NoteSaved()
{
    _isSaved = true;
    std::error_code missing;
    // With an error code this does not throw when the file can't be removed, and it is no error if
    // there was none.
    std::filesystem::remove(FileOfKeptChanges(), missing);
}

bool MapEditorSession::KeepUnsavedChanges()
{
    // Nothing is written twice for the same state. After a failed write _isKept stays false, so
    // the next call tries again.
    if (_isSaved || _isKept)
        return true;
    const KeptChanges kept{MapFiles::NameOf(_filepath.Value()), {WriteMapDocument(_map.Document())}};
    _isKept = Files::Write(FileOfKeptChanges(), WriteJson(kept));
    return _isKept;
}

void MapEditorSession::ShowKeptChanges()
{
    const auto text = Files::Read(FileOfKeptChanges());
    if (!text)
        return;
    const Result<KeptChanges> kept = ReadJson<KeptChanges>(*text, text->size());
    const Result<SerializedMapData> map = ReadMapDocument(kept ? kept->Map.Text : "");
    // Reached by a broken file as well as by a broken map within it. The empty map from the
    // constructor then stays on the screen, with nothing to save.
    if (!map) {
        Files::SetAside(FileOfKeptChanges());
        return;
    }
    _map.Show(*map);
    // Set after the map is shown, whose events may clear both flags. The map still needs a Save,
    // but KeepUnsavedChanges has nothing to write until the next change.
    _isSaved = false;
    _isKept = true;
    // If the name gives no path, the path stays empty, and Save refuses until the map is named.
    if (const Result<std::string> path = MapFiles::PathFor(kept->Name))
        _filepath.Set(*path);
}

Result<std::string> MapEditorSession::Save()
{
    const std::string& path = _filepath.Value();
    if (path.empty())
        return Refused("This map has no name yet.", "Current map is not valid. Cannot save.");
    // Maps can be opened from elsewhere, but are written only under this folder. The slash
    // matters: without it, a folder "maps" would also match "maps2/a.json".
    if (!path.starts_with(MapFiles::Folder() + "/"))
        return Refused("Cannot save! Filepath is not in persistent data path: " + path);
    Log::Detail("Writing map to {0}...", path);
    if (!Files::Write(path, WriteMapDocument(_map.Document())))
        return Refused(Format("{0} could not be saved. Is the disk full?", MapFiles::NameOf(path)));
    Log::Information("Map saved.");
    // Only after the write has succeeded; otherwise the map stays unsaved and the kept changes
    // stay on the disk.
    NoteSaved();
    return path;
}
} // namespace QvEd
