// Builds the content folder of the game from its sources:
//
//     content_builder <sources> <schema> <recorded battles> <output> [font files…]
//
// JSON records become checked binary records, everything else is copied, and the output's catalogue lists it all. The
// schema comes along, so that tools can read further records that are written as JSON; and so does MPVersion, by which
// games know whether they can play together.
#include "ContentRules.h"
#include "WholeFiles.h"
#include "base/Files.h"
#include "base/Text.h"
#include "data/Letters.h"
#include "data/items/AffixTableParser.h"
#include "data/items/CsvRow.h"
#include "data/items/ItemDropTableParser.h"
#include "data/json/BattleVersion.h"
#include "data/json/IdleValues.h"
#include "data/json/JsonRecords.h"
#include "data/json/RecordMatches.h"
#include "data/json/RecordNeeds.h"
#include "data/maps/MapProblems.h"
#include "data/stories/StoryScript.h"
#include "engine/draw/PixelImage.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

namespace fs = std::filesystem;

namespace
{
std::string ReadFile(const fs::path& path)
{
    auto text = Files::Read(path.string());
    if (!text)
        throw std::runtime_error(path.string() + ": can't be read");
    return std::move(*text);
}

void WriteFile(const fs::path& path, std::string_view bytes)
{
    if (const auto present = Files::Read(path.string()); present && *present == bytes)
        return;
    fs::create_directories(path.parent_path());
    std::ofstream file(path, std::ios::binary | std::ios::trunc);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    if (!file.flush())
        throw std::runtime_error(path.string() + ": can't be written");
}

// All files below the folder but for notes to people, by their paths in it, in name order.
std::set<std::string> ListFiles(const fs::path& folder)
{
    std::set<std::string> files;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file() && entry.path().extension() != ".md" &&
            !entry.path().filename().string().starts_with('.') && !entry.path().filename().string().ends_with('~'))
            files.insert(entry.path().lexically_relative(folder).generic_string());
    files.erase(Catalogue::FileName);
    return files;
}

class ContentBuilder
{
public:
    ContentBuilder(fs::path sources, const fs::path& schema, fs::path output)
        : _sources(std::move(sources)), _output(std::move(output)), _records(schema), _battleVersion(schema)
    {
    }

    void AddSources()
    {
        _rules = ContentRules::Read(ReadFile(_sources / Catalogue::FileName));
        const std::set<std::string> files = ListFiles(_sources);
        for (const std::string& file : files)
            if (!_rules.Find(file))
                Refuse((_sources / file).string() + ": the game would not find it, as no rule of catalogue.txt fits");
        for (const ContentRule& rule : _rules.Rules)
            for (const std::string& file : files)
                if (_rules.Find(file) == &rule)
                    Add(file, rule);
    }

    // A file from elsewhere, to be found as "<folder>/<name without extension>".
    void AddExtra(const std::string& folder, const fs::path& source, Catalogue::Kind kind)
    {
        const std::string file = folder + "/" + source.filename().string();
        List({folder + "/" + source.stem().string(), kind, 0, 0, file, {}});
        _files[file] = ReadFile(source);
    }

    // After all sources.
    void AddBattleVersion(const fs::path& recordedBattles)
    {
        for (const std::string& file : ListFiles(recordedBattles))
            if (file.ends_with("/hashes.txt"))
                _battleVersion.AddText(ReadFile(recordedBattles / file), file);
        List({"MPVersion", Catalogue::Kind::Text, 0, 0, "MPVersion", {}});
        _files["MPVersion"] = std::to_string(_battleVersion.Number());
    }

    // Writes all, and removes what an earlier catalogue listed and this one doesn't. False if anything was refused:
    // then the output stays as it was.
    bool Finish()
    {
        CheckNeeds();
        CheckOwners();
        CheckStoryNames();
        CheckMatches();
        if (_refused > 0)
            return false;
        for (const auto& [file, bytes] : _files)
            WriteFile(_output / file, bytes);
        const fs::path path = _output / Catalogue::FileName;
        if (fs::exists(path))
            if (const std::optional<Catalogue> earlier = Catalogue::Read(ReadFile(path)))
                for (const Catalogue::Entry& entry : earlier->Entries())
                    if (!_files.contains(entry.File))
                        fs::remove(_output / entry.File);
        WriteFile(path, _catalogue.Write());
        return true;
    }

private:
    // Lists the asset even if something is wrong with it: who names it is not to blame.
    void Add(const std::string& file, const ContentRule& rule)
    {
        const std::string source = (_sources / file).string();
        std::string bytes = ReadFile(source);
        if (constexpr std::string_view mark = "\xEF\xBB\xBF"; bytes.starts_with(mark))
            bytes.erase(0, mark.size()); // with which some editors begin each text
        if (bytes.find_first_not_of(" \t\r\n") == std::string::npos)
            Refuse(source + ": this file is empty");
        Catalogue::Entry entry{AddressOf(file, rule), rule.Kind, rule.Width, rule.Height, file, rule.Labels};
        if (rule.Kind == Catalogue::Kind::Record)
            entry.File = fs::path(file).replace_extension(".bin").generic_string();
        try {
            const std::string text = bytes;
            if (rule.Kind == Catalogue::Kind::Record)
                bytes = CheckRecord(rule.RecordType, text, source);
            if (std::ranges::find(rule.Labels, "Battles") != rule.Labels.end())
                AddToBattleVersion(text, file, rule);
            if (rule.Kind == Catalogue::Kind::Picture)
                CheckPicture(entry, bytes);
            if (rule.Kind == Catalogue::Kind::Sound)
                ExpectWholeSound(bytes);
            CheckText(rule.CheckedAs, bytes, source);
            if (rule.Kind == Catalogue::Kind::Record || rule.CheckedAs == "map")
                _matched[entry.Address] = bytes;
        } catch (const Data::BadRecord& error) {
            Refuse(error.what());
        } catch (const std::exception& error) {
            Refuse(source + ": " + error.what());
        }
        try {
            _files[entry.File] = std::move(bytes);
            List(std::move(entry));
        } catch (const std::exception& error) {
            Refuse(error.what());
        }
    }

    Data::Bytes CheckRecord(const std::string& type, const std::string& json, const std::string& source)
    {
        for (const std::string& idle : Data::FindIdleValues(type, json, source))
            Refuse(idle);
        Data::Bytes record = _records.Compile(type, json, source);
        const Data::RecordFindings findings = Data::ReadFindings(type, record, source);
        for (const std::string& mistake : findings.Mistakes)
            Refuse(mistake);
        for (const Data::NeededAsset& needed : findings.Needs)
            _needs.emplace_back(source, needed);
        return record;
    }

    // The game takes the size from the catalogue, and relies on it that each picture can be drawn.
    static void CheckPicture(Catalogue::Entry& entry, const std::string& svg)
    {
        ExpectWholeSvg(svg);
        const bool isMeasured = entry.Width > 0 && entry.Height > 0;
        const PixelImage image = isMeasured ? DrawSvg(svg, 1, 1) : DrawSvg(svg, 0, 0);
        if (!isMeasured)
            entry.Width = image.Width, entry.Height = image.Height;
    }

    void AddToBattleVersion(const std::string& text, const std::string& file, const ContentRule& rule)
    {
        if (rule.Kind == Catalogue::Kind::Record)
            _battleVersion.AddRecord(rule.RecordType, text, file);
        else
            _battleVersion.AddText(text, file);
    }

    void CheckText(const std::string& kind, const std::string& text, const std::string& source)
    {
        if (kind == "map")
            CheckMap(text, source);
        else if (kind == "story")
            CheckStory(text, source);
        else if (kind == "hint")
            CheckHint(text, source);
        else if (kind == "affixes")
            CheckRows(text, source, AffixTableParser::TryParseRow);
        else if (kind == "json")
            (void)nlohmann::json::parse(text);
        else if (kind == "drops")
            CheckRows(text, source, [&](const std::string& row) {
                const auto rate = ItemDropTableParser::TryParseRow(row);
                if (rate)
                    _needs.push_back({source, {Data::AddressOfItem(rate->ItemCategory, rate->ItemId), "", "ItemId"}});
                return rate;
            });
    }

    // The log has said already what is wrong with a row.
    template <class Parse>
    void CheckRows(const std::string& table, const std::string& source, Parse parse)
    {
        int count = 0;
        ForEachCsvRow(table, [&](const CsvRow& row) {
            ++count;
            if (!parse(row.Text()))
                Refuse(source + ": there is a row that can't be read: " + row.Text());
        });
        if (count == 0)
            Refuse(source + ": it has no rows");
    }

    void CheckHint(const std::string& text, const std::string& source)
    {
        constexpr std::size_t most = 60;
        if (const std::size_t letters = Data::CountLetters(text); letters > most)
            Refuse(Format("{0}: {1} letters are too many to be read in a fight: a hint has at most {2}", source,
                          letters, most));
    }

    void CheckStory(const std::string& text, const std::string& source)
    {
        const auto story = Data::ReadStoryScript(text);
        if (!story)
            throw Data::BadRecord(source + ":" + story.Why());
        std::size_t letters = 0;
        for (const Data::StoryStep& step : story->Steps) {
            _needs.push_back({source, {"Gorvalds/" + step.Who, "", ""}});
            letters += Data::CountLetters(step.Words);
        }
        if (letters > Data::StoryScript::MostLettersOfCall && fs::path(source).filename().string().starts_with("call_"))
            Refuse(Format("{0}: {1} letters are too many to be read in a fight: a call has at most {2}", source,
                          letters, Data::StoryScript::MostLettersOfCall));
    }

    void CheckMap(const std::string& json, const std::string& source)
    {
        const auto map = QvEd::ReadMapDocument(json);
        if (!map)
            throw std::runtime_error(map.Why());
        for (const QvEd::MapProblem& problem : QvEd::FindMapProblems(*map))
            Refuse(source + ": " + problem.What +
                   (problem.Where ? Format(" It stands at ({0}, {1}).", problem.Where->X, problem.Where->Z) : ""));
        for (const std::string& name : QvEd::FindNamesThatStandTwice(*map))
            Refuse(Format("{0}: several places have the PositionId {1}, and only the first would count", source, name));
        if (const std::string want = QvEd::FindWantOfGorvaldAreas(*map); !want.empty())
            Refuse(source + ": " + want);
    }

    std::string FileOf(const std::string& address) const { return (_sources / _rules.PlaceOf(address)).string(); }

    void CheckNeeds()
    {
        std::set<std::string> told; // once for each file, however often it names what is missing
        for (const auto& [source, needed] : _needs) {
            if (_catalogue.Find(needed.Address) || _catalogue.Find(needed.Instead) ||
                !told.insert(source + needed.Address).second)
                continue;
            if (needed.Where.empty())
                Refuse(Format("{0} needs {1}, which is not there", source, FileOf(needed.Address)));
            else
                Refuse(Format("{0}: {1} names {2}, but there is no {3}", source, needed.Where,
                              needed.Address.substr(needed.Address.rfind('/') + 1), FileOf(needed.Address)));
        }
    }

    // Many pictures and sounds may be missing. One that is there belongs to somebody, or its name is misspelt.
    void CheckOwners()
    {
        struct Owner {
            std::string_view Folder;
            const char* Records;
            std::vector<std::string_view> Ends; // that may follow the name of the record
        };
        static const Owner owners[] = {
            {"SlugIcons/",
             "SlugAgents/",
             {"", "player", "team", "attack", "attack_player", "attack_team", "back", "back_player", "back_team"}},
            {"Pictures/slug_towers/", "SlugAgents/", {"", "player", "team"}},
            {"Icons/Gorvalds/",
             "Gorvalds/",
             {"", "player", "team", "cast", "cast_player", "cast_team", "beaten", "beaten_player", "beaten_team"}},
            {"Voices/", "Gorvalds/", {"greets", "moves", "casts", "hurts", "wins", "loses"}},
            {"Icons/Abilities/", "GorvaldAbilities/", {""}},
            {"DefenseTowers/Icon/", "DefenseTowers/", {"", "player", "team"}},
            {"Pictures/status/", "StatusEffects/", {""}},
            {"Sounds/slug_", "SlugAgents/slug_", {"spawns", "dies"}}};
        for (const Catalogue::Entry& entry : _catalogue.Entries())
            for (const auto& [folder, records, ends] : owners) {
                if (!entry.Address.starts_with(folder) || entry.Address == "Sounds/slug_dies") // when one has no own
                    continue;
                const std::string file = (_sources / entry.File).string();
                const auto end = EndBehindRecord(records + entry.Address.substr(folder.size()));
                if (!end)
                    Refuse(Format("{0} belongs to nothing in {1}: is its name right?", file,
                                  fs::path(FileOf(records + std::string("x"))).parent_path().string()));
                else if (std::ranges::find(ends, *end) == ends.end())
                    Refuse(Format("{0} would never be used: the game knows no \"_{1}\" here", file, *end));
            }
    }
    // What follows the address of a record, as "dies" in "slug_mender_dies2"; none: there is no such record.
    std::optional<std::string> EndBehindRecord(const std::string& address) const
    {
        std::size_t length = address.size();
        while (!_catalogue.Find(address.substr(0, length))) {
            length = length > 0 ? address.rfind('_', length - 1) : std::string::npos;
            if (length == std::string::npos)
                return std::nullopt;
        }
        const std::string end = address.substr(std::min(length + 1, address.size()));
        return end.substr(0, end.find_last_not_of("0123456789") + 1);
    }

    // Both are written into the profile under their names: telling the story would win the battle.
    void CheckStoryNames()
    {
        for (const Catalogue::Entry* story : _catalogue.Labelled("Stories"))
            if (_catalogue.Find("Levels/" + story->Name()) || _catalogue.Find("WorldZones/" + story->Name()))
                Refuse((_sources / story->File).string() + ": no story can be called like a level or a zone");
    }

    void CheckMatches()
    {
        for (const Data::Mismatch& mismatch : Data::FindMismatches(_matched))
            Refuse(FileOf(mismatch.Address) + ": " + mismatch.Why);
    }

    static std::string AddressOf(const std::string& file, const ContentRule& rule)
    {
        if (!rule.Address.ends_with('/'))
            return rule.Address;
        const fs::path below = fs::path(file).lexically_relative(rule.Path);
        return rule.Address + fs::path(below).replace_extension().generic_string();
    }

    void List(Catalogue::Entry entry)
    {
        if ((entry.Address + entry.File).find_first_of(" \t\r\n") != std::string::npos)
            throw std::runtime_error(entry.File + ": names of assets have no blanks");
        if (const Catalogue::Entry* other = _catalogue.Find(entry.Address))
            throw std::runtime_error(entry.File + ": its address " + entry.Address + " is taken by " + other->File);
        _catalogue.Add(std::move(entry));
    }

    void Refuse(const std::string& reason)
    {
        std::fprintf(stderr, "%s\n", reason.c_str());
        ++_refused;
    }

    fs::path _sources;
    fs::path _output;
    Data::JsonRecords _records;
    Data::BattleVersion _battleVersion;
    ContentRules _rules;
    Catalogue _catalogue;
    std::map<std::string, std::string> _files;                     // that the output will have
    std::map<std::string, Data::Bytes> _matched;                   // records and maps by their addresses
    std::vector<std::pair<std::string, Data::NeededAsset>> _needs; // each behind the file that has it
    int _refused = 0;
};
} // namespace

int main(int count, char** arguments)
{
    if (count < 5) {
        std::fprintf(stderr, "usage: %s <sources> <schema> <recorded battles> <output> [font files...]\n",
                     arguments[0]);
        return 2;
    }
    try {
        ContentBuilder builder(arguments[1], arguments[2], arguments[4]);
        builder.AddSources();
        builder.AddBattleVersion(arguments[3]);
        for (int i = 5; i < count; ++i)
            builder.AddExtra("fonts", arguments[i], Catalogue::Kind::Bytes);
        for (const std::string& schema : ListFiles(arguments[2]))
            builder.AddExtra("schema", fs::path(arguments[2]) / schema, Catalogue::Kind::Text);
        return builder.Finish() ? 0 : 1;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
