/*
 * Plays the story named like the node and then has the profile complete that node. If the story
 * fails or is cancelled, the exception leaves the coroutine before the node is completed.
 */
#include "shell/stories/StoryEngineStoryNodePlayer.h"

#include "base/Log.h"
#include "engine/container/Container.h"
#include "profile/ProfileInterface.h"
#include "shell/stories/StoryEngineService.h"

void StoryEngineStoryNodePlayer::Inject(Container& services)
{
    _storyEngine = &services.Get<StoryEngineService>();
    _profile = &services.Get<ProfileInterface>();
}

Task<> StoryEngineStoryNodePlayer::PlayStoryNode(std::string nodeId, CancelToken token)
{
    // An empty id ends as a success, with a warning and nothing completed.
    if (nodeId.empty()) {
        Log::Warning("Story node id empty");
        co_return;
    }
    co_await _storyEngine->PlayScript(nodeId, token);
    co_await Wait(_profile->CompleteNode(nodeId), token);
    Log::Information("Story node completed: " + nodeId);
}
