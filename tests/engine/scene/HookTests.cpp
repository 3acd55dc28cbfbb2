/*
 * Puts the life of scene objects on record as one line of words and compares it with the expected
 * line. The hooks of a Recorder add the object's name and their own to the shared string Told,
 * then run an action a test may have hung on them, so that trees are switched, moved or destroyed
 * in the middle of a pass. Frame runs the passes by hand in place of a game loop, and Read empties
 * the string, so an expectation covers what happened since the previous Read. Hooks that run
 * inside a call such as SetActive or Destroy are told apart from those of a frame by reading
 * before Frame.
 */
#include "base/Clock.h"
#include "base/Log.h"
#include "engine/scene/Scenes.h"
#include <gtest/gtest.h>

namespace
{
std::string Told; // what the hooks of all recorders said, since it was last read

std::string Read()
{
    return std::exchange(Told, {});
}

struct Recorder final : Component {
    std::map<std::string, std::function<void()>> Also; // what a hook does besides

    // The word is written before the action runs, so hooks that the action sets off stand behind
    // the hook that caused them: a Start of "a" that adds "d" reads "a.Start d.Inject d.Awake
    // d.On".
    void Say(const std::string& hook)
    {
        Told += (Told.empty() ? "" : " ") + Object().Name + "." + hook;
        if (auto also = Also.find(hook); also != Also.end())
            also->second();
    }
    void Inject(Container&) override { Say("Inject"); }
    void Awake() override { Say("Awake"); }
    void OnEnable() override { Say("On"); }
    void Start() override { Say("Start"); }
    void Update() override { Say("Update"); }
    void LateUpdate() override { Say("Late"); }
    void OnDisable() override { Say("Off"); }
    void OnDestroy() override { Say("End"); }
};

struct SceneHooks : testing::Test {
    Clock Time{Clock::Run::Stepped};
    Container Services;
    Scenes All{Services, Time};

    // A parent "a" with the children "b" and "c", each with a recorder.
    Scene& Open(const std::function<void(SceneObject& a)>& change = {})
    {
        // The change runs while the scene is still being built, when the three recorders exist but
        // have had no hook yet. An action hung on "Inject" or "Awake" there is therefore in time,
        // and an object switched off there is not woken.
        return All.Open("Test", [&](Scene& scene) {
            SceneObject& a = scene.AddObject("a");
            a.Add<Recorder>();
            a.AddChild("b").Add<Recorder>();
            a.AddChild("c").Add<Recorder>();
            if (change)
                change(a);
        });
    }
    // Starts come before updates, so that a component has started when its first Update comes.
    // Destroyed objects are freed last, because hooks and tests may still hold references to them
    // during the frame.
    void Frame()
    {
        All.GetHooks().RunStarts();
        All.GetHooks().RunUpdates();
        All.GetHooks().RunLateUpdates();
        All.GetHooks().FreeDestroyed();
    }
    void TearDown() override
    {
        // Closing the scenes makes the remaining recorders speak once more. Told outlives the
        // fixture, so their words are dropped here, or the next test would find them in its first
        // Read.
        All.CloseAll();
        Read();
    }
};
} // namespace

TEST_F(SceneHooks, RunInTheirOrderFromTheFirstToTheLast)
{
    SceneObject& a = *Open().Find("a");
    // The tree goes through one stage as a whole before the next begins, parent before children:
    // no On comes before the last Awake.
    EXPECT_EQ(Read(), "a.Inject b.Inject c.Inject a.Awake b.Awake c.Awake a.On b.On c.On");
    Frame();
    EXPECT_EQ(Read(), "a.Start b.Start c.Start a.Update b.Update c.Update a.Late b.Late c.Late");

    a.SetActive(false);
    Frame();
    // The three Offs come from SetActive itself; the frame adds nothing, as inactive objects are
    // not updated.
    EXPECT_EQ(Read(), "a.Off b.Off c.Off");
    a.SetActive(true);
    a.Find("b")->Get<Recorder>()->SetEnabled(false);
    Frame();
    // Switching "a" on again brings On but neither Awake nor Start, which a component gets once.
    // "b" hears On and then Off, since it is disabled after the tree came back, and is left out of
    // both updates.
    EXPECT_EQ(Read(), "a.On b.On c.On b.Off a.Update c.Update a.Late c.Late");

    a.Destroy();
    // "b" is disabled already and so has no Off, but it still gets its End. All this happens
    // within Destroy, before the frame ends.
    EXPECT_EQ(Read(), "a.Off c.Off a.End b.End c.End");
    Frame();
    EXPECT_EQ(Read(), "");
}

TEST_F(SceneHooks, WaitUntilTheObjectIsActive)
{
    // Inject reaches "b" though it is inactive; its Awake, On and Start wait.
    SceneObject& a = *Open([](SceneObject& object) { object.Find("b")->SetActive(false); }).Find("a");
    Frame();
    EXPECT_EQ(Read(),
              "a.Inject b.Inject c.Inject a.Awake c.Awake a.On c.On a.Start c.Start a.Update c.Update a.Late c.Late");

    a.Find("b")->SetActive(true);
    EXPECT_EQ(Read(), "b.Awake b.On");
    // Awake and On come with the switch, but Start waits for RunStarts. Switched off before the
    // next frame, "b" never gets there, and its End later comes without another Off.
    a.Find("b")->SetActive(false);
    Frame();
    EXPECT_EQ(Read(), "b.Off a.Update c.Update a.Late c.Late") << "never started";
    a.Find("b")->Destroy();
    EXPECT_EQ(Read(), "b.End");
}

TEST_F(SceneHooks, MaySwitchMakeAndDestroyAnything)
{
    struct Case {
        const char* Hook;
        std::function<void(SceneObject& a)> Does;
        const char* Expected; // from waking to the end of the first frame
    };
    // The rows hang their deed on a hook of "a". Switched off in a's Awake, "b" is not woken at
    // all. Destroyed in a's Awake, "b" and "c" still get End, since they had their Inject. A child
    // made in a's Start is woken at once and joins the end of the same round of starts. Destroying
    // just the component of "a" leaves its children running.
    const Case cases[] = {
        {"Awake", [](SceneObject& a) { a.Find("b")->SetActive(false); },
         "a.Awake c.Awake a.On c.On a.Start c.Start a.Update c.Update a.Late c.Late"},
        {"On", [](SceneObject& a) { a.SetActive(false); }, "a.Awake b.Awake c.Awake a.On a.Off"},
        {"Awake", [](SceneObject& a) { a.Destroy(); }, "a.Awake a.End b.End c.End"},
        {"Start", [](SceneObject& a) { a.AddChild("d").Add<Recorder>(); },
         "a.Awake b.Awake c.Awake a.On b.On c.On a.Start d.Inject d.Awake d.On b.Start c.Start d.Start "
         "a.Update b.Update c.Update d.Update a.Late b.Late c.Late d.Late"},
        {"Update", [](SceneObject& a) { a.Find("b")->Destroy(); },
         "a.Awake b.Awake c.Awake a.On b.On c.On a.Start b.Start c.Start a.Update b.Off b.End c.Update a.Late c.Late"},
        {"Update", [](SceneObject& a) { a.Get<Recorder>()->Destroy(); },
         "a.Awake b.Awake c.Awake a.On b.On c.On a.Start b.Start c.Start a.Update a.Off a.End b.Update c.Update "
         "b.Late c.Late"},
    };
    for (const Case& c : cases) {
        // The action refers to the row and to "a", which both outlive it: the scene is closed
        // before the loop goes on to the next row.
        Open([&](SceneObject& a) { a.Get<Recorder>()->Also[c.Hook] = [&c, &a] { c.Does(a); }; });
        Frame();
        EXPECT_EQ(Read(), "a.Inject b.Inject c.Inject " + std::string(c.Expected)) << c.Hook;
        All.CloseAll();
        Read();
    }
}

// Each moves "b" out of the tree, or into one that ends.
TEST_F(SceneHooks, MayMoveAnything)
{
    // The usual beginning, shared by the rows in which "b" is moved after all have been woken or
    // while they are.
    const std::string waking = "a.Inject b.Inject c.Inject a.Awake b.Awake c.Awake a.On b.On c.On ";
    struct Case {
        const char* Hook;
        std::function<void(SceneObject& a, SceneObject& b, SceneObject& other)> Does;
        std::string Expected; // of two frames, at the end of which "a" is destroyed
    };
    const auto moveOut = [](SceneObject&, SceneObject& b, SceneObject& other) { b.SetParent(&other); };
    const std::string frame = "a.Start b.Start c.Start a.Update b.Update c.Update a.Late b.Late c.Late ";
    // Moved in Inject, "b" wakes after the rest of its old tree and is last in the frame. Moved in
    // a's Off, it escapes without an Off of its own. Moved in a's End, it has had its Off already,
    // so it gets On again under its new parent and lives on. In the last row "other" is drawn into
    // the dying tree; it has no recorder, so its end adds no word.
    const Case cases[] = {
        {"Inject", moveOut,
         "a.Inject b.Inject c.Inject a.Awake c.Awake a.On c.On b.Awake b.On a.Start c.Start b.Start "
         "a.Update c.Update b.Update a.Late c.Late b.Late a.Off c.Off a.End c.End b.Update b.Late"},
        {"Awake", moveOut, waking + frame + "a.Off c.Off a.End c.End b.Update b.Late"},
        {"Off", moveOut, waking + frame + "a.Off c.Off a.End c.End b.Update b.Late"},
        {"End", moveOut, waking + frame + "a.Off b.Off c.Off a.End b.On c.End b.Update b.Late"},
        {"End",
         [](SceneObject& a, SceneObject&, SceneObject& other) {
             if (!other.IsDestroyed())
                 other.SetParent(&a);
         },
         waking + frame + "a.Off b.Off c.Off a.End b.End c.End"},
    };
    for (const Case& c : cases) {
        SceneObject& other = All.Open("Other", [](Scene& scene) { scene.AddObject("other"); }).Roots()[0].operator*();
        SceneObject* a = nullptr;
        All.Open("Test", [&](Scene& scene) {
            scene.AddObject("a", [&](SceneObject& object) {
                a = &object;
                // "b" is looked up when the hook runs, since it is added after this line. The
                // hooks of the rows run once for "a", which matters because a second search would
                // no longer find a "b" that has moved out.
                object.Add<Recorder>().Also[c.Hook] = [&] { c.Does(object, *object.Find("b"), other); };
                object.AddChild("b").Add<Recorder>();
                object.AddChild("c").Add<Recorder>();
            });
        });
        Frame();
        a->Destroy();
        // The second frame shows who survived: a "b" that got away is updated without starting
        // again.
        Frame();
        EXPECT_EQ(Read(), c.Expected) << c.Hook;
        All.CloseAll();
        Read();
    }
}

TEST_F(SceneHooks, WakeAllBeforeAnyIsEnabled)
{
    Open([](SceneObject& a) {
        // Enabling what is enabled, or switching it off and on, must not bring On forward while
        // the tree is still waking. Both actions leave no trace in the record, and a.On comes
        // once, after c.Awake.
        a.Get<Recorder>()->Also["Awake"] = [&a] { a.Get<Recorder>()->SetEnabled(true); };
        a.Find("b")->Get<Recorder>()->Also["Awake"] = [&a] {
            a.Get<Recorder>()->SetEnabled(false);
            a.Get<Recorder>()->SetEnabled(true);
        };
    });
    EXPECT_EQ(Read(), "a.Inject b.Inject c.Inject a.Awake b.Awake c.Awake a.On b.On c.On");
}

TEST_F(SceneHooks, ReachWhatAnInjectAddsToATreeThatHadItsOwn)
{
    All.Open("Test", [](Scene& scene) {
        scene.AddObject("first").Add<Recorder>();
        SceneObject& second = scene.AddObject("second");
        // "first" has had its Inject when "late" joins it, so the newcomer must be caught up
        // before waking begins. It then wakes in tree order, right behind "first". "second"
        // destroys itself in its own Inject: it gets End at once and no Awake.
        second.Add<Recorder>().Also["Inject"] = [&scene] {
            scene.Find("first")->AddChild("late").Add<Recorder>();
            scene.Find("second")->Destroy();
        };
        scene.AddObject("third").Add<Recorder>();
    });
    EXPECT_EQ(Read(),
              "first.Inject second.Inject second.End late.Inject third.Inject first.Awake late.Awake third.Awake "
              "first.On late.On third.On");
}

TEST_F(SceneHooks, EndWhatIsAddedToADestroyedObject)
{
    Scene& scene = Open();
    SceneObject& a = *scene.Find("a");
    SceneObject& b = *a.Find("b");
    SceneObject& other = scene.AddObject("other");
    other.Add<Recorder>();
    // From here to the Frame below, "a" and "b" are destroyed but not yet freed, so the references
    // stay usable.
    a.Destroy();
    Read();

    // Moving, sorting or switching a destroyed object brings no hook, and does not make "b" a root
    // again.
    b.SetParent(nullptr);
    b.SetIndex(0);
    a.SetActive(false);
    a.SetActive(true);
    // A component added to a destroyed object still gets its Inject, and its End follows when the
    // frame frees it. A living object put under a destroyed one, as below, ends at once instead.
    Disposable([] { Told += " disposed"; }).AddTo(b.AddChild("late").Add<Recorder>());
    other.SetParent(&b);
    EXPECT_EQ(Read(), "late.Inject other.Off other.End");
    Frame();
    EXPECT_EQ(Read(), "late.End disposed");
    EXPECT_TRUE(scene.Roots().empty());
}

TEST_F(SceneHooks, GoOnWhenOneThrows)
{
    Open([](SceneObject& a) { a.Get<Recorder>()->Also["Update"] = [] { throw std::runtime_error("a has no idea"); }; });
    Read();
    // Taken after the scene is open, so that the entries counted below come from the frame alone.
    const auto position = Log::Position();
    Frame();
    // "a" speaks before it throws, so its Update is on record. The others have theirs all the
    // same, and "a" itself goes on to its Late.
    EXPECT_EQ(Read(), "a.Start b.Start c.Start a.Update b.Update c.Update a.Late b.Late c.Late");
    ASSERT_EQ(Log::Since(position).size(), 1u);
    EXPECT_NE(Log::Since(position)[0].Text.find("a has no idea"), std::string::npos);
}

TEST_F(SceneHooks, EndWhatIsTiedToADestroyedComponent)
{
    SceneObject& a = *Open().Find("a");
    SceneObject& b = *a.Find("b");
    auto& recorder = *b.Get<Recorder>();
    const Handle<SceneObject> object = b;
    const Handle<Recorder> component = recorder;
    // Runs inside b.Destroy() below, while the captured handles are still in scope.
    recorder.Also["End"] = [&] { EXPECT_TRUE(object && component) << "its own hooks still find it"; };
    recorder.Token().OnCancel([] { Told += " cancelled"; });
    Disposable([] { Told += " disposed"; }).AddTo(recorder);
    Read();

    b.Destroy();
    // The order matters to cleaning up: the component's own End comes first, then its token is
    // cancelled, then what was tied to it is disposed of.
    EXPECT_EQ(Read(), "b.Off b.End cancelled disposed");
    EXPECT_FALSE(object || component);
    EXPECT_EQ(a.Children().size(), 1u);
    EXPECT_TRUE(recorder.Token().IsCancelled()) << "memory is freed when the frame ends, not before";
    Frame();
    // A new object may be given the memory just freed. The old handles must not take it for
    // theirs, so an address alone would not do. The reference "recorder" must not be used any
    // more.
    a.AddChild("new").Add<Recorder>();
    EXPECT_FALSE(object || component) << "also when the memory has a new owner";
}

TEST_F(SceneHooks, FollowAMoveInTheTree)
{
    Scene& scene = Open();
    SceneObject& a = *scene.Find("a");
    SceneObject& b = *a.Find("b");
    SceneObject& hidden = scene.AddObject("hidden");
    // Inactive, shifted, doubled and turned, so that no part of the placement can come out right
    // by chance.
    hidden.SetActive(false);
    hidden.SetLocalPosition({10, 0, 0});
    hidden.SetLocalScale({2, 2, 2});
    hidden.SetLocalRotation(Quaternion::Euler(0, 90, 0));
    b.SetLocalPosition({1, 2, 3});
    Read();

    // "a" stands at the origin, so the world position of "b" is its local one, (1, 2, 3), and must
    // stay that. Under a parent of scale 2 its own scale has to become 1 / 2 = 0.5.
    b.SetParent(&hidden, SceneObject::Keep::WorldPlacement);
    EXPECT_EQ(Read(), "b.Off");
    EXPECT_EQ(b.Position(), Vector3(1, 2, 3));
    EXPECT_EQ(b.Rotation(), Quaternion());
    EXPECT_EQ(b.LocalScale(), Vector3(0.5f, 0.5f, 0.5f));

    b.SetLocalPosition({1, 0, 0});
    // Without Keep::WorldPlacement the local position is kept, and without a parent it is the
    // world position: (1, 0, 0). Being out of the inactive parent brings On.
    b.SetParent(nullptr);
    EXPECT_EQ(Read(), "b.On");
    EXPECT_EQ(b.Position(), Vector3(1, 0, 0));
    EXPECT_EQ(scene.Roots().back().get(), &b);
    // "c" is a child of "a", so this would close a ring in the tree.
    EXPECT_THROW(a.SetParent(a.Find("c")), std::logic_error);
}
