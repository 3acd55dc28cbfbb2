#pragma once
#include "Misfits.h"
#include "data/json/BattleVersion.h"
#include "data/json/JsonRecords.h"

// Makes the content folder of the game from its sources. What is wrong with them is told on the way; only files that
// can't be read or written, and names that can't stand in the catalogue, throw std::runtime_error.
class ContentBuilder
{
public:
    ContentBuilder(std::filesystem::path sources, std::filesystem::path schema, std::filesystem::path output);

    void AddSources();
    // A file from elsewhere, to be found as "<folder>/<name without extension>".
    void AddExtra(const std::string& folder, const std::filesystem::path& source, Catalogue::Kind kind);
    void AddSchema();
    // By which games know whether they can play together. After all sources.
    void AddBattleVersion(const std::filesystem::path& recordedBattles);

    // Writes all, and removes what an earlier catalogue listed and this one doesn't. False if anything was refused:
    // then the output stays as it was.
    bool Finish();

private:
    void Add(const std::string& file, const ContentRule& rule);
    Data::Bytes BuildRecord(const std::string& type, const std::string& json, const std::string& source);
    void AddToBattleVersion(const std::string& text, const std::string& file, const ContentRule& rule);
    void List(Catalogue::Entry entry);
    void Take(const Data::FileFindings& found, const std::string& source);
    void Refuse(const std::string& reason);

    std::filesystem::path _schema;
    std::filesystem::path _output;
    Data::JsonRecords _records;
    Data::BattleVersion _battleVersion;
    AssetsTogether _assets;
    std::map<std::string, std::string> _files; // that the output will have
    int _refused = 0;
};
