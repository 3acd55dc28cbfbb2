#include "ways/StoryBefore.h"

#include "base/Log.h"
#include "encounters/IStoryNodePlayer.h"
#include "engine/container/Container.h"
#include "profile/LocalProfile.h"

Task<> TellStoryBefore(std::string nodeId, Container& services, CancelToken token)
{
    if (nodeId.empty() || services.Get<ILocalProfile>().HasCompletedNodeId(nodeId))
        co_return;
    const Task<> story = Wait(services.Get<IStoryNodePlayer>().PlayStoryNode(nodeId, token), token);
    const TaskStatus status = co_await Outcome(story);
    if (status == TaskStatus::Cancelled)
        throw Cancelled();
    if (status == TaskStatus::Failed)
        Log::Exception(story.Error());
}
