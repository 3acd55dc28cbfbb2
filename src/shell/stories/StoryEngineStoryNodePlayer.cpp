#include "shell/stories/StoryEngineStoryNodePlayer.h"

#include "base/Log.h"
#include "engine/container/Container.h"
#include "profile/ProfileInterface.h"
#include "shell/stories/StoryEngineService.h"

Task<> StoryEngineStoryNodePlayer::PlayStoryNode(std::string nodeId, CancelToken token)
{
    if (nodeId.empty()) {
        Log::Warning("Story node id empty");
        co_return;
    }
    co_await _services->Get<StoryEngineService>().PlayScript(nodeId, token);
    co_await Wait(_services->Get<ProfileInterface>().CompleteNode(nodeId), token);
    Log::Information("Story node completed: " + nodeId);
}
