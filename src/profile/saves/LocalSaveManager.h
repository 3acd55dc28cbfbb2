#pragma once
#include "profile/saves/SaveWriter.h"
#include "profile/saves/StoredSave.h"
#include "reactive/FrameWaits.h"
#include "reactive/ReactiveProperty.h"
#include "schema/save_forms.h"

// Keeps the player's save: one record in memory, one file on the disk, always written whole. Whatever happens, the file
// holds the old record or the new one, and what can't be read is set aside, never written over. Beside it lie
// copies of what the last two starts have read, for the day on which the disk spoils the file.
class LocalSaveManager
{
public:
    // The file lies in the player's folder, or in a folder of that name in it.
    explicit LocalSaveManager(FrameWaits& frames, const std::string& intermediateFolderName = "");
    ~LocalSaveManager();

    Data::LocalSaveDataT& Data() { return _save; }
    const Data::LocalSaveDataT& Data() const { return _save; }

    void LoadOrCreate(); // at the start of the game
    bool TryLoad();
    Task<bool> TryCreate(); // a new player, in place of whoever was there

    // Gives what a new player begins with, a slug or a Gorvald, to whoever has none that can be used.
    Data::ItemInstanceDataT& AddFirst(Data::ItemCategoryType category);

    // Ends when the record, as it is now, is on the disk, or with false when that failed: the record in memory stays,
    // and goes with the next save.
    Task<bool> Save();
    // From now on Save ends only when it is done, without waiting for a frame: when the game quits, and in runs that
    // have to repeat exactly.
    void SaveAtOnce() { _inBackground.Cancel(); }

    // What the player has to be told about their save, in words for them. Empty when there is nothing; whoever has
    // shown it empties it.
    ReactiveProperty<std::string> Notice;

private:
    std::string ToString() const; // for the log
    StoredSave FindSave();
    void CopyForLaterStarts(const StoredSave& save) const;
    std::string KeepCopy(const StoredSave& save, const std::string& why) const;
    void TellWhereOldOnesAre(const std::string& words, const std::vector<std::string>& kept);
    void TellThatNothingIsSaved(std::size_t size);
    void Tell(const std::string& words);

    FrameWaits& _frames;
    const std::string _folder;
    const std::string _path;
    const std::string _lastStartPath;
    const std::string _startBeforePath;
    Data::LocalSaveDataT _save;
    SaveWriter _writer;
    bool _mayWrite = true; // not over a save that can't be read today, nor over one that can't be set aside
    bool _couldSave = true;
    CancelSource _inBackground;
};
