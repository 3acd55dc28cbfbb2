#include "data/json/JsonRecords.h"

#include "base/Files.h"

#include <flatbuffers/idl.h>

namespace Data
{
namespace
{
flatbuffers::IDLOptions Options()
{
    flatbuffers::IDLOptions options;
    options.no_warnings = true;
    return options;
}

} // namespace

JsonRecords::JsonRecords(const std::string& folder) : _parser(std::make_unique<flatbuffers::Parser>(Options()))
{
    const char* includes[] = {folder.c_str(), nullptr};
    const std::string schema = folder + "/design.fbs";
    const auto text = Files::Read(schema);
    if (!text)
        throw BadRecord(schema + ": can't be read");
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
