#include "ContentRules.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <sstream>
#include <stdexcept>

namespace
{
constexpr std::array CheckedTexts = {"map", "story", "hint", "affixes", "drops", "json"};

// One of these, "text", "bytes", "sound", "record:UnitAgentData", "picture" or "picture:128x128".
bool ReadKind(const std::string& text, ContentRule& rule)
{
    const std::string name = text.substr(0, text.find(':'));
    const std::string details = name.size() < text.size() ? text.substr(name.size() + 1) : "";
    if (name == "record") {
        rule.Kind = Catalogue::Kind::Record;
        rule.RecordType = details;
        return !details.empty();
    }
    if (name == "picture") {
        rule.Kind = Catalogue::Kind::Picture;
        return details.empty() || std::sscanf(details.c_str(), "%dx%d", &rule.Width, &rule.Height) == 2;
    }
    const bool isChecked = std::ranges::find(CheckedTexts, name) != CheckedTexts.end();
    if (isChecked)
        rule.CheckedAs = name;
    rule.Kind = name == "sound"   ? Catalogue::Kind::Sound
                : name == "bytes" ? Catalogue::Kind::Bytes
                                  : Catalogue::Kind::Text;
    return details.empty() && (isChecked || name == "text" || name == "bytes" || name == "sound");
}
} // namespace

ContentRules ContentRules::Read(const std::string& text)
{
    ContentRules rules;
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        std::istringstream words(line.substr(0, line.find('#')));
        ContentRule rule;
        if (!(words >> rule.Path))
            continue;
        std::string kind;
        if (!(words >> kind >> rule.Address) || !ReadKind(kind, rule))
            throw std::runtime_error("catalogue.txt:" + std::to_string(number) +
                                     ": expected a path, a kind, an address and labels");
        for (std::string label; words >> label;)
            rule.Labels.push_back(label);
        rules.Rules.push_back(std::move(rule));
    }
    return rules;
}

const ContentRule* ContentRules::Find(const std::string& file) const
{
    const ContentRule* best = nullptr;
    for (const ContentRule& rule : Rules) {
        const bool fits = file == rule.Path || file.starts_with(rule.Path + "/");
        if (fits && (!best || rule.Path.size() > best->Path.size()))
            best = &rule;
    }
    return best;
}

std::string ContentRules::PlaceOf(const std::string& address) const
{
    const ContentRule* best = nullptr;
    for (const ContentRule& rule : Rules)
        if (rule.Address.ends_with('/') && address.starts_with(rule.Address) &&
            (!best || rule.Address.size() > best->Address.size()))
            best = &rule;
    if (!best)
        return address;
    const char* extension = best->Kind == Catalogue::Kind::Record || best->CheckedAs == "map" ? ".json"
                            : best->Kind == Catalogue::Kind::Picture                          ? ".svg"
                            : best->Kind == Catalogue::Kind::Sound                            ? ".opus"
                            : best->CheckedAs == "drops"                                      ? ".csv"
                                                                                              : ".txt";
    return best->Path + "/" + address.substr(best->Address.size()) + extension;
}
