#pragma once
#include "base/Catalogue.h"

// How the files below content/ become assets: one rule for each folder, or for a single file. The longest path wins.
//
//     # folder or file      kind                   address        labels
//     records/SlugAgents    record:UnitAgentData   SlugAgents/    SlugAgents
struct ContentRule {
    std::string Path; // below content/
    Catalogue::Kind Kind{};
    std::string RecordType;
    std::string CheckedAs; // of a text: "map", "story", "affixes", "drops" or "json"; empty: it can say anything
    int Width = 0;         // of a picture; 0: its own size
    int Height = 0;
    std::string Address; // ends in "/" when the file's path in the folder follows
    std::vector<std::string> Labels;
};

struct ContentRules {
    // Throws std::runtime_error, naming the line.
    static ContentRules Read(const std::string& text);

    // The rule for a file, or none.
    const ContentRule* Find(const std::string& file) const;
    // Where the file of an asset belongs.
    std::string PlaceOf(const std::string& address) const;

    std::vector<ContentRule> Rules;
};
