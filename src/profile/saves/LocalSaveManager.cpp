#include "profile/saves/LocalSaveManager.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "profile/saves/ReadSave.h"

#include <filesystem>

using Data::ItemCategoryType;

namespace
{
constexpr const char* SaveFileName = "local_save.dat";

std::string FolderOf(const std::string& intermediateFolderName)
{
    return intermediateFolderName.empty() ? Files::PlayerFolder()
                                          : Files::PlayerFolder() + "/" + intermediateFolderName;
}

Data::ItemInstanceDataT NewItem(ItemCategoryType category, const std::string& resourceId)
{
    return {.Category = category,
            .Level = 1,
            .ResId = resourceId,
            .InstanceId = NewId(),
            .ChildrenIds = std::vector<std::string>()};
}

// Fills what the record lacks; what is there stays.
void InitializeSave(Data::LocalSaveDataT& save)
{
    const auto fill = [](auto& part, auto first) {
        if (!part)
            part = std::move(first);
    };
    using Ids = std::vector<std::string>;
    using Items = std::vector<Data::ItemInstanceDataT>;
    save.CompatVersion = LocalSaveManager::CompatibilityVersion;
    fill(save.Inventory, Data::InventoryDataT());
    fill(save.Inventory->Units, Items());
    fill(save.Inventory->Buildings, Items());
    fill(save.Inventory->Gorvalds, Items());
    fill(save.UnlockedCavernIds, Ids{"cavern_earth"});
    fill(save.CurrentCavernId, "cavern_earth");
    fill(save.CurrentRealmId, "realm_island");
    fill(save.PlayerInformation, Data::PlayerInformationT());
    fill(save.CurrentIslandId, "island_interlands");
    fill(save.UnlockedIslandIds, Ids{"island_interlands"});
    if (save.Inventory->Units->empty())
        save.Inventory->Units->push_back(NewItem(ItemCategoryType::Unit, "unit_cat_infantry"));
    if (save.Inventory->Gorvalds->empty())
        save.Inventory->Gorvalds->push_back(NewItem(ItemCategoryType::Gorvald, "gorvald_boots_training"));
}
} // namespace

LocalSaveManager::LocalSaveManager(FrameWaits& frames, const std::string& intermediateFolderName)
    : _frames(frames), _folder(FolderOf(intermediateFolderName)), _path(_folder + "/" + SaveFileName), _writer(_path)
{
}

void LocalSaveManager::LoadOrCreate()
{
    if (!TryLoad()) {
        Log::Information("Failed to load existing save, creating new."); // a new player has none
        TryCreate().Forget();
    }
    Log::Information(ToString());
}

bool LocalSaveManager::TryLoad()
{
    const auto bytes = Files::Read(_path);
    if (!bytes && bytes.Why() == Files::ReadProblem::FolderMissing)
        Log::Information(Format("Save directory ({0}) does not exist yet.", _path));
    else if (!bytes && bytes.Why() == Files::ReadProblem::FileMissing)
        Log::Information("No save file exists.");
    else if (auto save = bytes ? ReadSave(*bytes) : std::nullopt; !save)
        SetAside("Your saved game is damaged and can't be read.");
    else if (save->CompatVersion < CompatibilityVersion)
        SetAside("Your saved game comes from a version that is too old for this one.");
    else {
        _save = std::move(*save);
        InitializeSave(_save);
        return true;
    }
    return false;
}

// What the player had stays on the disk, for whoever can still read it.
void LocalSaveManager::SetAside(const std::string& why)
{
    Log::Warning(why);
    const std::string kept = Files::SetAside(_path);
    _mayWrite = !kept.empty();
    if (_mayWrite)
        Tell(Format("{0} You begin anew. The old one is kept beside it, as {1}.", why,
                    std::filesystem::path(kept).filename().string()));
    else
        Tell(Format("{0} It could not be put aside either, so nothing that you win now will be saved. It lies in {1}.",
                    why, _folder));
}

Task<bool> LocalSaveManager::TryCreate()
{
    _save = {.PlayerLevel = 1};
    InitializeSave(_save);
    return Save();
}

Task<bool> LocalSaveManager::Save()
{
    if (!_mayWrite)
        co_return false;
    std::string bytes = Data::SerializeToBinary(_save);
    const std::size_t size = bytes.size();
    const SaveWriter::Ticket ticket = _writer.Write(std::move(bytes));
    co_await Outcome(_frames.Until([this, ticket] { return _writer.IsDone(ticket); }, _inBackground.Token()));
    const bool isSaved = _writer.Wait(ticket);
    if (!isSaved && _couldSave) // once, until it works again
        TellThatNothingIsSaved(size);
    _couldSave = isSaved;
    co_return isSaved;
}

void LocalSaveManager::TellThatNothingIsSaved(std::size_t size)
{
    std::error_code error;
    const auto space = std::filesystem::space(_folder, error);
    const bool isFull = !error && space.available < size;
    Tell(isFull
             ? "The disk is full, so your game can't be saved. Make some room and play on: then it will be."
             : Format("Your game can't be saved: nothing can be written to {0}. Unless that changes, what you win is "
                      "lost when you close the game.",
                      _folder));
}

void LocalSaveManager::Tell(const std::string& words)
{
    Notice.Set(Notice.Value().empty() ? words : Notice.Value() + "\n\n" + words);
}

std::string LocalSaveManager::ToString() const
{
    std::string text = Format("Level: {0}\nXP: {1}\nbasic_cur: {2}\npremium_cur: {3}\ninv-slugs: ", _save.PlayerLevel,
                              _save.PlayerXP, _save.BasicCurrency, _save.PremiumCurrency);
    if (_save.Inventory && _save.Inventory->Units)
        for (const Data::ItemInstanceDataT& slug : *_save.Inventory->Units)
            text +=
                Format("\n - {0} lvl: {1} ({2})", slug.ResId.value_or(""), slug.Level, slug.InstanceId.value_or(""));
    return text;
}
