#include "hud/ending/ArenaUIDebugCompletionHandler.h"

#include "hud/ending/ArenaUICompletionHandler.h"

namespace
{
class ArenaUIDebugCompletionHandler final : public ArenaUICompletionHandler
{
    Task<ProfileInterface::Response> Record(GameSummary) override { return {}; }
};
} // namespace

Template ArenaDebugCompletionHandlerTemplate()
{
    return CompletionHandlerTemplate<ArenaUIDebugCompletionHandler>();
}
