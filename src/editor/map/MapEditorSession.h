#pragma once
#include "base/Result.h"
#include "data/maps/EdMap.h"
#include "reactive/ReactiveProperty.h"

namespace QvEd
{
// The map on the screen, and the file that it belongs to. What is refused changes nothing, and says why in words for
// the designer; what succeeds gives the path of the file.
class MapEditorSession
{
public:
    // Begins with what was not saved the last time, else with a small map that has no name. New ones can't be called
    // like those of the game.
    explicit MapEditorSession(std::vector<std::string> mapsOfTheGame = {});

    Event<> OnMapChanged; // another one is shown

    EdMap& Map() { return _map; }
    const ReadOnlyReactiveProperty<std::string>& Filepath() const { return _filepath; } // empty: it has none yet
    bool HasValidMap() const { return _map.Tiles.Width() > 0 && _map.Tiles.Depth() > 0; }
    bool HasUnsavedChanges() const { return !_isSaved; }

    // There is no file until Save. The second one names the present map, which has none yet.
    Result<std::string> TryCreateNewMap(const std::string& mapname, int width, int depth);
    Result<std::string> TryNameMap(const std::string& mapname);
    Result<std::string> TryLoadMapPath(const std::string& filepath);
    Result<std::string> Save();
    // For the next time, beside the maps: the game may end now. False when they can't be written.
    bool KeepUnsavedChanges();

private:
    Result<std::string> PathForNew(const std::string& mapname) const;
    void Show(const SerializedMapData& map, std::string filepath);
    void ShowKeptChanges();
    void NoteChange() { _isSaved = _isKept = false; }
    void NoteSaved();

    const std::vector<std::string> _mapsOfTheGame;
    EdMap _map;
    ReactiveProperty<std::string> _filepath;
    bool _isSaved = true;
    bool _isKept = true; // what was not saved
};
} // namespace QvEd
