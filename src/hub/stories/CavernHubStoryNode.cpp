#include "hub/stories/CavernHubStoryNode.h"

#include "base/Log.h"
#include "data/QvDataLibrary.h"
#include "encounters/IStoryNodePlayer.h"
#include "engine/container/Container.h"
#include "engine/container/Factory.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/Text.h"
#include "hub/focus/CavernHubCameraFocusPosition.h"
#include "hub/focus/CavernHubFocusable.h"
#include "hub/focus/CavernHubTapToFocus.h"
#include "hub/labels/HubLabels.h"
#include "hub/life/Hopping.h"
#include "hub/stories/StoryNodeVisibilityController.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"
#include "schema/design_generated.h"
#include "stage/input/TouchBox.h"
#include "stage/rigs/ArenaGorvaldRig.h"

void CavernHubStoryNode::Inject(Container& services)
{
    _library = &services.Get<Data::QvDataLibrary>();
    _stories = &services.Get<IStoryNodePlayer>();
    _focusable = Object().Get<CavernHubFocusable>();
    _progress = Object().Get<StoryNodeVisibilityController>();
    Object().Get<CavernHubTapToFocus>()->OnTapped.Subscribe([this] { PlayStory(); }).AddTo(*this);
    services.Get<ILocalProfile>()
        .CurrentCavernId()
        .Subscribe([this](const std::string& id) { StandWhereNeeded(id); })
        .AddTo(*this);
}

void CavernHubStoryNode::StandWhereNeeded(const std::string& cavernId)
{
    bool isHere = false;
    if (const auto cavern = _library->WorldCaverns.TryGet(cavernId))
        for (const auto* id : Data::Each(cavern->ZoneIds()))
            isHere |= Data::Text(id) == NodeId;
    Object().SetActive(isHere);
}

void CavernHubStoryNode::PlayStory()
{
    const bool isReady = _progress->GetState() != StoryNodeVisibilityController::ProgressionState::Locked;
    _focusable->LockFocusOnTap = isReady;
    _focusable->OpensNothing = !isReady;
    if (!isReady || std::exchange(_isPlaying, true))
        return;
    Play().Forget();
}

Task<> CavernHubStoryNode::Play()
{
    const CancelToken left = Token();
    Body->SetActive(false);
    const Task<> story = Wait(_stories->PlayStoryNode(NodeId, left), left);
    if (co_await Outcome(story) == TaskStatus::Failed)
        Log::Exception(story.Error());
    if (left.IsCancelled())
        co_return;
    _isPlaying = false;
    Body->SetActive(true);
    _focusable->EndFocus();
}

namespace
{
constexpr float Width = 1.5f, Height = 2, MarkHeight = 0.95f;

SceneObject& AddBody(SceneObject& place, const std::string& gorvaldId)
{
    Container& services = place.Services();
    ArenaGorvaldRig& rig = *services.Get<Factory<ArenaGorvaldRig, ArenaGorvaldRigConfig>>().Create(
        {gorvaldId, services.Get<Observable<ArenaDeltaTime>>(),
         &services.Get<GameAssetsScriptable>().TeamColors.GenericHomeTeamColors});
    rig.Object().SetParent(&place);
    rig.PositionBeneathControlPoint->SetActive(false); // there is nothing to conquer here
    return rig.Object();
}

SceneObject& AddMark(SceneObject& body)
{
    return body.AddChild("News", [](SceneObject& mark) {
        mark.SetLocalPosition({-0.85f, 1.85f, 0}); // towards the square: names stand on the other side
        mark.SetLocalScale({-1, 1, 1});
        mark.Add<SpriteRenderer>(FindPicture(mark, "Pictures/places/story_mark"), MarkHeight);
        AddTouchBox(mark, MarkHeight, MarkHeight); // what calls for a tap takes it, too
        mark.Add<Hopping>(0.25f, 0.5f, 3.5f);
    });
}

void AddAnswer(SceneObject& place, const std::string& gorvaldId, HubLabels& labels)
{
    const auto gorvald = place.Services().Get<Data::QvDataLibrary>().Gorvalds.TryGet(gorvaldId);
    SceneObject& plate = labels.AddPlate(place, [&gorvald](SceneObject& object) {
        AddWords(object, "Name", gorvald ? Data::Text(gorvald->Name()) : "", Look::TextSize, Look::Paper);
        AddWords(object, "Words", "Nothing to tell yet", Look::SmallSize, Look::Paper);
    });
    auto& focusable = *place.Get<CavernHubFocusable>();
    focusable.IsFocused()
        .Subscribe([&plate, &focusable](bool isFocused) { plate.SetActive(isFocused && !focusable.LockFocusOnTap); })
        .AddTo(focusable);
}
} // namespace

CavernHubStoryNode& AddCavernHubStoryNode(SceneObject& place, const std::string& gorvaldId, const std::string& story,
                                          HubLabels& labels)
{
    SceneObject& body = AddBody(place, gorvaldId);
    SceneObject& mark = AddMark(body);
    AddTapFocusable(place, Width, Height);
    place.Add<CavernHubCameraFocusPosition>();
    place.AddWith<StoryNodeVisibilityController>([&](StoryNodeVisibilityController& progress) {
        progress.ScriptId = story;
        progress.WhenLocked = progress.WhenCompleted = {{}, {&mark}};
        progress.WhenUnlocked = {{&mark}, {}};
    });
    AddAnswer(place, gorvaldId, labels);
    return place.AddWith<CavernHubStoryNode>([&](CavernHubStoryNode& node) {
        node.NodeId = story;
        node.GorvaldId = gorvaldId;
        node.Body = &body;
    });
}
