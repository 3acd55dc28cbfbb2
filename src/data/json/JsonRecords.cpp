#include "data/json/JsonRecords.h"

#include "base/Files.h"

#include <flatbuffers/idl.h>

#include <regex>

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
        throw BadRecord(_parser->error_);
    return BytesOf(_parser->builder_);
}
} // namespace Data
