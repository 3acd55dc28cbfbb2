/*
 * Fills the data library from the asset source with coroutines, one for each record group, one for
 * the affixes and one for each drop table. Each coroutine finds its files, checks them as records
 * or parses them as CSV, and writes straight into its part of the library. `LoadEverything`
 * gathers the tasks, passes them to the progress tracker if there is one, and ends when all have
 * ended. `TryLoadFile` stands apart: it reads a single file and turns a failure into an empty
 * result.
 */
#include "data/FBDataLoader.h"

#include "base/Log.h"
#include "data/items/AffixTableParser.h"
#include "data/items/ItemDropTableParser.h"
#include "data/loading/LoadingProgressTracker.h"
#include "schema/design_generated.h"

namespace Data
{
namespace
{
std::string LastPart(const std::string& address)
{
    // Without a slash, `rfind` gives `npos`, and adding 1 wraps to 0, so the whole address is
    // returned.
    return address.substr(address.rfind('/') + 1);
}

// What the coroutines need. They take a copy: a loader doesn't wait for them.
struct Source {
    // Copying a `Source` copies only this reference, so the asset source itself must outlive the
    // tasks.
    AssetSource& Assets;
    bool Verbose;

    void Tell(const std::string& text) const
    {
        if (Verbose)
            Log::Information(text);
    }
};

// A group whose records are found by their own `ResId`.
template <class T>
Task<> LoadByResId(Source source, std::string label, std::string message, DataGroup<T>& group)
{
    // Files of one group are awaited one after another, so records enter the group in the order of
    // `Locations`. That matters for duplicates: of two records with one `ResId`, the later is the
    // one that `TryGet` finds.
    for (const std::string& address : source.Assets.Locations(label)) {
        source.Tell(message + LastPart(address));
        // The address goes along so that a `BadRecord` can name the file.
        Record<T> record = Load<T>(co_await source.Assets.Load(address), address);
        const std::string key = Text(record->ResId());
        // A record can pass the check and still have no id, since `Text` reads an absent one as
        // empty. It would be filed under an empty key, so loading fails instead.
        if (key.empty())
            throw BadRecord(address + ": the record has no ResId");
        group.Add(key, std::move(record));
    }
}

// A group whose records are found by the last part of their address.
template <class T>
Task<> LoadByAddress(Source source, std::string label, DataGroup<T>& group)
{
    source.Tell("Loading " + label + "...");
    // The key comes from the address, not from the record, so renaming a file changes the key by
    // which it is found.
    for (const std::string& address : source.Assets.Locations(label))
        group.Add(LastPart(address), Load<T>(co_await source.Assets.Load(address), address));
}

Task<> LoadAffixes(Source source, AffixTable& table)
{
    const std::string text = co_await source.Assets.Load("Assets/Data/Items/affixes.csv");
    source.Tell("Parsing CSV: Affixes...");
    AffixTableParser::ParseCSVTable(table, text);
}

Task<> LoadDropTable(Source source, std::string address, std::map<std::string, ItemDropTable, std::less<>>& tables)
{
    const std::string text = co_await source.Assets.Load(address);
    const std::string name = LastPart(address);
    source.Tell("Parsing CSV: LootDropTable : " + name);
    // Unlike a `DataGroup`, where the last record wins, a table that is already there stays. The
    // text is parsed only after the name has proved new, so a second file can't mix its rows into
    // the first table.
    const auto [table, isNew] = tables.try_emplace(name);
    if (isNew)
        ItemDropTableParser::ParseCSVTable(table->second, text);
    else
        Log::Error("There are two drop tables named " + name + "; the first one stays.");
}

Task<> LoadEverything(Source source, QvDataLibrary& library, LoadingProgressTracker* progress)
{
    std::vector<Task<>> tasks = {
        LoadByResId(source, "SlugAgents", "Loading UnitAgent Data: ", library.SlugAgents),
        LoadByResId(source, "WorkerAgents", "Loading WorkerAgent Data: ", library.WorkerAgents),
        LoadByResId(source, "StatusEffects", "Loading StatusEffect Data: ", library.StatusEffects),
        LoadByResId(source, "GorvaldAbilities", "Loading Gorvald Ability Data: ", library.GorvaldAbilities),
        LoadByResId(source, "Buildings", "Loading Buildings Data: ", library.Buildings),
    };
    // Held apart from `tasks` because it is awaited on its own, before the tasks in `others` are
    // created.
    const Task<> gorvalds = LoadByResId(source, "Gorvalds", "Loading Gorvalds Data:", library.Gorvalds);
    // `Outcome` yields a status instead of throwing. A plain `co_await` would leave this coroutine
    // on failure while the tasks above might still be writing into the library.
    co_await Outcome(gorvalds);

    const std::vector<Task<>> others = {
        LoadByAddress(source, "Levels", library.Levels),
        LoadByAddress(source, "WorldZones", library.WorldZones),
        LoadByAddress(source, "WorldCaverns", library.WorldCaverns),
        LoadByAddress(source, "DefenseTowers", library.DefenseTowers),
        LoadByAddress(source, "LoadoutRecipes", library.LoadoutRecipes),
        LoadByAddress(source, "AiRecipes", library.AiRecipes),
        LoadByAddress(source, "Realms", library.Realms),
        LoadByAddress(source, "Islands", library.Islands),
        LoadAffixes(source, library.AffixTable),
    };
    tasks.insert(tasks.end(), others.begin(), others.end());
    for (const std::string& address : source.Assets.Locations("DropTables"))
        tasks.push_back(LoadDropTable(source, address, library.ItemDropTables));
    // Comes before `gorvalds` is added, so the tracker isn't given that task, which has already
    // ended.
    if (progress)
        progress->AddTasks("data", tasks);
    tasks.push_back(gorvalds); // a failure is told when all have ended: they write into the library
    co_await All(tasks);
}

Task<std::optional<Bytes>> TryLoadFile(Source source, std::string path)
{
    // The task is kept in a variable because it is needed twice: for its status, and for its value
    // once that status is `Completed`.
    const Task<Bytes> file = source.Assets.Load("Data/" + path);
    if (co_await Outcome(file) != TaskStatus::Completed) {
        Log::Warning("Failed to load data file: " + path);
        co_return std::nullopt;
    }
    source.Tell("Loaded data file: " + path);
    co_return file.Value();
}
} // namespace

Task<> FBDataLoader::LoadAll(QvDataLibrary& library, LoadingProgressTracker* progress) const
{
    // `Verbose` is copied at the call, so changing it later doesn't affect a load that is under
    // way.
    return LoadEverything({_assets, Verbose}, library, progress);
}

Task<std::optional<Bytes>> FBDataLoader::TryLoadByteBuffer(std::string path) const
{
    return TryLoadFile({_assets, Verbose}, std::move(path));
}
} // namespace Data
