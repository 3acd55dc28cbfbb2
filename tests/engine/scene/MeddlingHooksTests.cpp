/*
 * Plays random mischief on a scene and checks that the life of its components keeps its order. The
 * hooks of a Meddler check and set flags for the stages passed, then call Meddle, which does a
 * random deed to a random object and so may set off further hooks within. Deeds limits how many
 * are done, so the nesting ends. The dice are seeded per round, which makes a failure repeatable
 * from its seed.
 */
#include "base/Clock.h"
#include "engine/scene/Scenes.h"
#include <gtest/gtest.h>
#include <random>

namespace
{
std::mt19937 Dice;
Scene* Place = nullptr;
int Deeds = 0; // that are still done in this frame
int Living = 0;

// At least one side is needed, since the remainder of a division by zero is undefined; Meddle
// returns before rolling for an empty scene.
int Roll(std::size_t sides)
{
    return static_cast<int>(Dice() % sides);
}

// Lists parents before their children. The pointers are a snapshot and hold only until the next
// deed or the freeing of destroyed objects.
void List(std::span<const std::unique_ptr<SceneObject>> objects, std::vector<SceneObject*>& all)
{
    for (const auto& object : objects) {
        all.push_back(object.get());
        List(object->Children(), all);
    }
}

void Meddle();

// Each of its hooks does something to somebody, and sees that its own life goes in order all the same.
struct Meddler final : Component {
    bool WasAsked = false, IsSupplied = false, IsAwake = false, IsOn = false, IsStarted = false, HasEnded = false;

    Meddler() { ++Living; }
    ~Meddler() override
    {
        --Living;
        // Whoever was asked to Inject must have had its OnDestroy by now, and whoever never was
        // must not.
        EXPECT_EQ(HasEnded, WasAsked);
    }
    void Inject(Container&) override
    {
        // Set before meddling, because the deed may destroy this very component, which then is
        // owed its end. IsSupplied follows after it, so an Awake that came in the middle of Inject
        // would be noticed.
        WasAsked = true;
        Meddle();
        IsSupplied = true;
    }
    // The exchange sets the flag and yields the old value, so a second Awake fails as well as one
    // that comes too early.
    void Awake() override { Live(IsSupplied && !std::exchange(IsAwake, true)); }
    void OnEnable() override { Live(IsAwake && !std::exchange(IsOn, true)); }
    void Start() override { Live(IsOn && !std::exchange(IsStarted, true)); }
    void Update() override { Live(IsOn && IsStarted); }
    void LateUpdate() override { Live(IsOn && IsStarted); }
    void OnDisable() override { Live(std::exchange(IsOn, false)); }
    void OnDestroy() override
    {
        EXPECT_FALSE(std::exchange(HasEnded, true));
        Live(!IsOn);
    }
    void Live(bool isInOrder)
    {
        EXPECT_TRUE(isInOrder);
        Meddle();
    }
};

void BuildTree(SceneObject& tree)
{
    tree.Add<Meddler>();
    tree.AddChild("a").Add<Meddler>();
    tree.AddChild("b").Add<Meddler>();
}

void Meddle()
{
    std::vector<SceneObject*> all;
    List(Place->Roots(), all);
    // The count goes down before the deed is done, so hooks that it sets off find one less left.
    if (all.empty() || Deeds-- <= 0)
        return;
    SceneObject& object = *all[Roll(all.size())];
    SceneObject* other = all[Roll(all.size())];
    auto* meddler = object.Get<Meddler>();
    switch (Roll(8)) {
    case 0:
        object.AddChild("child").Add<Meddler>();
        break;
    case 1:
        object.AddChild("tree", BuildTree);
        break;
    case 2:
        object.Destroy();
        break;
    case 3:
        object.SetActive(!object.IsSwitchedOn());
        break;
    case 4:
        if (meddler)
            meddler->SetEnabled(!meddler->IsEnabled());
        break;
    case 5:
        if (meddler)
            meddler->Destroy();
        break;
    default:
        // Reached by 6 and 7, so moves are twice as likely as other deeds. A parent from within
        // the object's own tree would close a ring, so the object becomes a root instead.
        object.SetParent(other->IsWithin(object) ? nullptr : other);
    }
}
} // namespace

TEST(MeddlingHooks, LeaveEveryLifeInOrder)
{
    Clock clock(Clock::Run::Stepped);
    Container services;
    Scenes scenes(services, clock);
    for (unsigned seed = 0; seed < 500 && !HasFailure(); seed++) {
        SCOPED_TRACE(seed);
        Dice.seed(seed);
        scenes.Open("Quarrel", [](Scene& scene) {
            // Set while the scene is being built, since the first hooks already meddle before Open
            // returns.
            Place = &scene;
            Deeds = 10;
            for (const char* name : {"first", "second", "third"})
                BuildTree(scene.AddObject(name));
        });
        for (int frame = 0; frame < 10; frame++) {
            Deeds = 20;
            Hooks& hooks = scenes.GetHooks();
            hooks.RunStarts();
            hooks.RunUpdates();
            hooks.RunLateUpdates();
            // Hooks that run while freeing, or in CloseAll below, do no more deeds, so the tree
            // stays still for the check that follows.
            Deeds = 0;
            hooks.FreeDestroyed();
            std::vector<SceneObject*> all;
            List(Place->Roots(), all);
            for (const SceneObject* object : all)
                for (const Meddler* one : object->GetAll<Meddler>())
                    EXPECT_TRUE(one->IsOn == (object->IsActive() && one->IsEnabled()) && !one->HasEnded);
        }
        scenes.CloseAll();
        EXPECT_EQ(Living, 0) << "everybody is gone";
    }
}
