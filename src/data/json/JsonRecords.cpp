#include "data/json/JsonRecords.h"

#include "base/Files.h"

#include <flatbuffers/idl.h>

#include <algorithm>
#include <numeric>
#include <regex>
#include <set>
#include <utility>

namespace Data
{
namespace
{
flatbuffers::IDLOptions Options(JsonRecords::Fields fields)
{
    flatbuffers::IDLOptions options;
    options.no_warnings = true;
    options.skip_unexpected_fields_in_json = fields == JsonRecords::Fields::ThatCount;
    return options;
}

// How many letters are wrong, missing or too many.
std::size_t CountSlips(std::string_view typed, std::string_view meant)
{
    std::vector<std::size_t> slips(meant.size() +
                                   1); // between what is typed so far and each beginning of what is meant
    std::iota(slips.begin(), slips.end(), 0);
    for (std::size_t i = 0; i < typed.size(); ++i) {
        std::size_t before = std::exchange(slips[0], i + 1);
        for (std::size_t j = 0; j < meant.size(); ++j) {
            const std::size_t same = before + (typed[i] != meant[j]);
            before = slips[j + 1];
            slips[j + 1] = std::min({same, before + 1, slips[j] + 1});
        }
    }
    return slips.back();
}

// The name of a field or value that is most like this one; empty: none is.
std::string FindMeant(const flatbuffers::Parser& parser, std::string_view typed)
{
    std::string meant;
    std::size_t fewest = 3;
    const auto compare = [&](const std::string& name) {
        if (const std::size_t slips = CountSlips(typed, name); slips < fewest && slips < typed.size() / 2) {
            fewest = slips;
            meant = name;
        }
    };
    for (const flatbuffers::StructDef* table : parser.structs_.vec)
        for (const flatbuffers::FieldDef* field : table->fields.vec)
            compare(field->name);
    for (const flatbuffers::EnumDef* choice : parser.enums_.vec)
        for (const flatbuffers::EnumVal* value : choice->Vals())
            compare(value->name);
    return meant;
}

// All values that the field can have in which this one stands; empty if that depends on the table.
std::string FindChoices(const flatbuffers::Parser& parser, const std::string& json, const std::string& value)
{
    std::smatch field;
    if (!std::regex_search(json, field, std::regex(R"x("(\w+)"\s*:\s*"[^"]*\b)x" + value + R"(\b)")))
        return "";
    std::set<const flatbuffers::EnumDef*> found;
    for (const flatbuffers::StructDef* table : parser.structs_.vec)
        if (const flatbuffers::FieldDef* known = table->fields.Lookup(field.str(1)))
            found.insert(known->value.type.enum_def);
    if (found.size() != 1 || !*found.begin())
        return "";
    std::string names;
    for (const flatbuffers::EnumVal* choice : (*found.begin())->Vals())
        names += (names.empty() ? "" : ", ") + choice->name;
    return names;
}

// What the parser says, and what helps.
std::string Explain(const flatbuffers::Parser& parser, const std::string& json)
{
    const std::string& error = parser.error_;
    const auto says = [&error](const char* words) { return error.find(words) != std::string::npos; };
    std::smatch unknown;
    if (std::regex_search(error, unknown, std::regex("unknown (field|enum value): (\\w+)"))) {
        if (const std::string choices = FindChoices(parser, json, unknown.str(2)); !choices.empty())
            return error + ". There are " + choices;
        const std::string meant = FindMeant(parser, unknown.str(2));
        return error + (meant.empty() ? "" : ". Is " + meant + " meant?");
    }
    if (says("expecting: , instead got"))
        return error + ". Is a comma missing before it?";
    if (says("instead got: ,"))
        return error + ". Is there a comma too many?";
    if (says("illegal character"))
        return error + R"(. Texts stand between "straight marks", and comments behind //.)";
    return error;
}
} // namespace

JsonRecords::JsonRecords(const std::string& folder, Fields fields)
    : _parser(std::make_unique<flatbuffers::Parser>(Options(fields)))
{
    const char* includes[] = {folder.c_str(), nullptr};
    const std::string schema = folder + "/design.fbs";
    auto text = Files::Read(schema);
    if (!text)
        throw BadRecord(schema + ": can't be read");
    if (fields == Fields::ThatCount)
        text = std::regex_replace(*text, std::regex(R"(\w+:[^;\n]*\(shown\);)"), "");
    if (!_parser->Parse(text->c_str(), includes, schema.c_str()))
        throw BadRecord(_parser->error_);
}

JsonRecords::~JsonRecords() = default;

Bytes JsonRecords::Compile(const std::string& type, const std::string& json, const std::string& file)
{
    if (!_parser->SetRootType(type.c_str()) && !_parser->SetRootType(("Data." + type).c_str()))
        throw BadRecord(file + ": there is no record type " + type);
    _parser->builder_.Clear();
    if (!_parser->ParseJson(json.c_str(), file.c_str()))
        throw BadRecord(Explain(*_parser, json));
    return BytesOf(_parser->builder_);
}
} // namespace Data
