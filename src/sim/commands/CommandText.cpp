/*
 * Translates orders to and from a kind's name and its JSON fields. The names come from the command
 * types themselves, and reading tries the alternatives of SimCommand in turn, so a kind added to
 * that variant needs no table here. Renaming a command type changes the name that is written and
 * accepted.
 */
#include "sim/commands/CommandText.h"

#include "base/Json.h"

namespace QvSim
{

namespace
{
constexpr std::size_t GreatestCommandLength = 4096;

template <class Command>
constexpr std::string_view NameOf() // the compiler writes "… [Command = QvSim::SimCommand_BuildWorker]"
{
    std::string_view text = __PRETTY_FUNCTION__;
    // What follows the last colon is "SimCommand_BuildWorker]", and the cut at the bracket leaves
    // the name. The assertion below stops the build if a compiler words it otherwise.
    text = text.substr(text.rfind(':') + 1);
    return text.substr(0, text.find_first_of(";]"));
}
static_assert(NameOf<SimCommand_BuildWorker>() == "SimCommand_BuildWorker");

// Returns whether the name matched, not whether the JSON could be read: broken JSON of a known
// kind gives true, with the refusal in result.
template <class Command>
bool TryRead(std::string_view name, std::string_view json, std::optional<Result<SimCommand>>& result)
{
    if (name != NameOf<Command>())
        return false;
    const Result<Command> command = ReadJson<Command>(json, GreatestCommandLength);
    result = command ? Result<SimCommand>(SimCommand(*command)) : Refusal(command.Why());
    return true;
}

// The pointer only lets the compiler deduce the variant's alternatives and is never dereferenced.
// The fold stops at the first name that matches.
template <class... Commands>
Result<SimCommand> ReadAny(std::string_view name, std::string_view json, const std::variant<Commands...>*)
{
    std::optional<Result<SimCommand>> result;
    if ((TryRead<Commands>(name, json, result) || ...))
        return *result;
    return Refusal(std::string("There is no order of the kind ").append(name));
}
} // namespace

std::string_view CommandName(const SimCommand& command)
{
    return std::visit([]<class Command>(const Command&) { return NameOf<Command>(); }, command);
}

std::string WriteCommand(const SimCommand& command)
{
    return std::visit([](const auto& order) { return WriteJson(order); }, command);
}

Result<SimCommand> ReadCommand(std::string_view name, std::string_view json)
{
    return ReadAny(name, json, static_cast<const SimCommand*>(nullptr));
}

} // namespace QvSim
