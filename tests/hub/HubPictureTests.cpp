#include "encounters/CampaignProgress.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/ScreenPoint.h"
#include "hub/HubGame.h"
#include "hub/stories/CavernHubStoryNode.h"
#include "look/ReadableWords.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

namespace
{
struct HubPicture : testing::TestWithParam<std::pair<int, int>>, HubGame {
    HubPicture() : HubGame(GetParam().first, GetParam().second) {}

    // Where the child is seen, in pixels.
    static Rectangle Seen(const SceneObject& object)
    {
        const Rectangle area = object.Rect()->Area();
        const Vector3 lower = object.ToWorld().Point({area.X, area.Y, 0}),
                      upper = object.ToWorld().Point({area.Right(), area.Top(), 0});
        return Rectangle::Between({lower.X, lower.Y}, {upper.X, upper.Y});
    }
    // Where things of the hub are seen that no name may lie on: without the thin air around them.
    std::vector<std::pair<std::string, Rectangle>> SeenThings()
    {
        const CameraView view = Menu().Get<Camera>().View();
        std::vector<std::pair<std::string, Rectangle>> things;
        const auto add = [&](const SceneObject& thing, Vector2 size) {
            const Vector2 foot = *view.WorldToScreen(thing.Position());
            const float tile = view.PixelsPerUnit(view.Depth(thing.Position()));
            if (thing.IsActive())
                things.emplace_back(thing.Path(),
                                    Rectangle{foot.X - size.X / 2 * tile, foot.Y, size.X * tile, size.Y * tile});
        };
        for (const auto& thing : Hub().Object().Children()) {
            const auto* sprite = thing->Get<SpriteRenderer>();
            if (sprite && sprite->Height > 1.9f)
                add(*thing, Vector2{0.9f, 0.8f} * sprite->Height);
            else if (thing->Get<CavernHubStoryNode>())
                add(*thing, {1.4f, 1.6f});
            if (const SceneObject* arrow = thing->Find("NextMark/ArrowPlace"))
                add(*arrow, {0.5f, 0.7f});
        }
        return things;
    }
    void Look(const std::string& state)
    {
        SavePicture("hub_" + state + "_" + std::to_string(GetParam().first));
        ReadableWords(Engine).Check(Player.Find("CavernRoom/Labels"));
        std::vector<std::pair<std::string, Rectangle>> words;
        for (const auto& label : Player.Find("CavernRoom/Labels").Children())
            if (const Rectangle seen = Seen(*label); label->IsActive() && seen.Top() > 0)
                words.emplace_back(label->Name, seen);
        for (const auto& [name, area] : words)
            for (const auto& [thing, place] : SeenThings())
                EXPECT_FALSE(area.Overlaps(place)) << state << ": " << name << " lies on " << thing;
        for (const char* frame :
             {"Rooms/Tabs", "NavBar/Buttons", "TopRow/TopBar", "NavBar/Title", "TopRow/Coins", "CavernRoom/Next"})
            if (const SceneObject* object = Player.TryFind(frame); object && object->IsActive())
                words.emplace_back(frame, Seen(*object));
        if (const SceneObject* bubble = Player.TryFind("News"); bubble && bubble->IsActive())
            words.emplace_back("what somebody wants to tell",
                               Rectangle::Around(Player.PlaceOf("News") + Vector2{0, 12}, {24, 24}));
        for (std::size_t i = 0; i < words.size(); ++i) {
            const auto& [name, area] = words[i];
            EXPECT_EQ(Intersection(area, Engine.Screen.SafeArea().Inset(-1)), area) << state << ": " << name;
            for (std::size_t j = 0; j < i; ++j)
                EXPECT_FALSE(area.Inset(1).Overlaps(words[j].second.Inset(1)))
                    << state << ": " << name << " lies over " << words[j].first;
        }
    }
};
} // namespace

TEST_P(HubPicture, HasNoWordsOverOthers)
{
    Look("new");
    Tap("zone_grumblers_den");
    Look("locked");
    EXPECT_EQ(Player.TextOf("zone_grumblers_den/Missing"), "Win at Mossy Hall first");
    Player.Press(Key::Escape);

    Win("zone_mossy_hall");
    Win("zone_glow_gallery");
    Engine.Clock.Advance(26 * 60);
    Player.Wait(1.2);
    Look("later");
    // From now on the arrow stands at the doors, one after another.
    for (const auto& level : CampaignLevels(Menu().Get<Data::QvDataLibrary>()))
        Tell(Data::Text(level->LevelId()));
    for (const char* cavern : {"earth", "frost", "ember"}) {
        End(Operations().SetCurrentCavernId(std::string("cavern_") + cavern));
        for (const std::string& step : StepsOf(Menu().Get<Data::QvDataLibrary>(), std::string("cavern_") + cavern)) {
            Player.Wait(1);
            Look(std::string(cavern) + "_" + step);
            step.starts_with("zone_") ? Win(step) : Tell(step);
        }
        Player.Wait(1);
        Look(std::string(cavern) + "_won");
    }
}

TEST_P(HubPicture, IsLaidOutAnewWhenTheScreenChanges)
{
    const auto areSeen = [this](const char* state) {
        Player.Wait(1);
        Look(state);
        const Rectangle frame = Seen(Player.Find("Rooms/Tabs")), safe = Engine.Screen.SafeArea();
        const Rectangle free = Rectangle::Between({frame.Right(), safe.Y}, safe.Upper());
        for (const char* thing : {"islet_chillybean", "islet_toastyrock", "zone_ice_cellar", "zone_bakery_vent"})
            EXPECT_TRUE(free.Contains(*Menu().Get<Camera>().WorldToScreen(Hub().Find(thing).Position())))
                << state << ": " << thing;
    };
    const auto [width, height] = GetParam();
    Player.SetScreenSize(width * 4 / 5, height);
    areSeen("narrower");
    Player.SetScreenSize(width, height);
    const Vector2 screen = Engine.Screen.Size();
    if (screen.X < screen.Y * 2)
        return; // phones alone have notches
    Engine.Screen.SetSafeArea({screen.X * 0.07f, screen.Y * 0.08f, screen.X * 0.89f, screen.Y * 0.92f});
    areSeen("notch");
}

INSTANTIATE_TEST_SUITE_P(Sizes, HubPicture,
                         testing::Values(std::pair(844, 390), std::pair(1280, 720), std::pair(1024, 768)));
