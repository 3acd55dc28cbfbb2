/*
 * Builds a full game screen with tabs and a long list, and a page that shows an error window. The
 * screen is put together from the outside in: canvas, background, safe area, then the rows, tabs
 * and list inside it. Each tab button is tied to a panel of its own, and the list fills the first
 * of them through a callback. On the other page a small component shows the message at the start
 * and again at each press of a button.
 */
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/gallery/PageParts.h"
#include "look/lists/ItemGrid.h"
#include "look/motion/CountingNumber.h"
#include "look/motion/UIAnimators.h"
#include "look/tabs/UITabbedPanel.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/SimpleUIErrorModal.h"
#include "look/windows/UIWindow.h"

namespace
{
constexpr int LongListLength = 500;

void AddTopRow(SceneObject& screen, const std::string& title)
{
    AddRibbon(screen, "Title", title, "Earthy Hollow").Rect()->Place(Anchor::Upper, {0, -Look::Margin}, {360, 84});
    AddBackButton(screen);
    SceneObject& coins = AddRow(screen, "Coins");
    AddAmount(coins, "Basic", "Pictures/hud/coin", 1240);
    AddAmount(coins, "Premium", "Pictures/hud/gem", 35);
    coins.Rect()->Place(Anchor::UpperRight, {-Look::Margin, -Look::Margin}, {340, 76});
}

// The grid's callback for one entry. The index counts from 0 and the pictures repeat after nine:
// index 9 shows the boulderback again, with the number 10.
void FillCard(SceneObject& cell, int index)
{
    constexpr const char* slugs[] = {"boulderback", "cinder", "dotling",   "drummer", "frostbell",
                                     "grumbler",    "mender", "sparkplug", "zoomer"};
    SceneObject& card = AddPanel(cell, "Card", {146, 176}, Sheet::Inset);
    AddPicture(card, "Slug", std::string("SlugIcons/slug_") + slugs[index % std::size(slugs)], {})
        .Rect()
        .Place(Anchor::Upper, {0, -16}, {104, 104});
    AddWords(card, "Number", std::to_string(index + 1)).Rect().Place(Anchor::Lower, {0, 14}, {120, 34});
}
} // namespace

// A screen as they all are: back and title above, tabs under the left thumb, a long list, one strong action.
void BuildScreenPage(Scene& scene)
{
    SceneObject& canvas = AddScreenCanvas(scene, "Canvas").Object();
    // The background goes on the canvas and not on the safe area, so it also reaches behind a
    // notch.
    AddSea(canvas);
    SceneObject& screen = AddSafeArea(canvas);
    AddScreenEntrance(screen);
    AddTopRow(screen, "The Soggy Isles");
    SceneObject& bar = AddTabBar(screen, "Tabs");
    bar.Rect()->SetAnchoredPosition({Look::Margin, -48});
    SceneObject& pages = screen.AddChild("Pages");
    pages.Rect()->Fill(160, Look::Margin, 132, 116); // the strong action stands below
    auto& tabs = pages.Add<UITabbedPanel>();
    tabs.Viewport = pages.Rect();
    for (const auto& [name, picture] :
         {std::pair{"Items", "chest"}, {"World", "flag"}, {"Party", "crown"}, {"Craft", "hammer"}}) {
        SceneObject& page = AddPanel(pages, std::string("About ") + name, {}, Sheet::Dusk);
        page.Rect()->Fill();
        Button& button = AddTab(bar, name, {name, std::string("Pictures/hud/") + picture});
        // Ties the button to the panel it stands for. The order of adding is the order in
        // TabButtons, which the list below relies on.
        auto& tab = button.Object().Add<UITabButton>();
        tab.Button = &button;
        tab.ContentRoot = page.Rect();
        tabs.TabButtons.push_back(&tab);
    }
    // Entry 0 is Items, the first pair of the loop; the other panels stay bare. Cells of 166 by
    // 196 leave 20 units between cards of 146 by 176.
    ItemGrid& list = AddItemGrid(tabs.TabButtons[0]->ContentRoot->Object(), "List", {166, 196});
    list.Rect().Fill(16, 16, 10, 8);
    list.Show(LongListLength, FillCard);
    AddButton(screen, "Go", Plate::Green, "Fight!")
        .Rect()
        .Place(Anchor::LowerRight, {-Look::Margin, Look::Margin}, {300, 100});
}

namespace
{
// Keeps the message in one place for both the first showing and the button.
class ShowsMessage final : public Component
{
public:
    SimpleUIErrorModal* Message = nullptr; // set by the page

    // Start comes after the page is built, when Message has been set; Show uses the pointer
    // unchecked.
    void Start() override { Show(); }
    void Show() const
    {
        Message->Show("Oh no!", "The slugs have eaten the map. They are very sorry, and draw a new one.");
    }
};
} // namespace

void BuildWindowPage(Scene& scene)
{
    SceneObject& canvas = AddScreenCanvas(scene, "Canvas").Object();
    AddSea(canvas);
    Container& services = scene.Services();
    // Both are bound before the modal is added, so that they are there if it asks the services for
    // them.
    services.Bind<ModalUI>();
    services.Bind<DismissableOverlayManager>().Instance(canvas.Add<DismissableOverlayManager>());
    auto& shows = canvas.Add<ShowsMessage>();
    shows.Message = &AddSimpleUIErrorModal(canvas);
    // The handler keeps a reference to the component. Both it and the button belong to the canvas.
    Button& again = AddButton(canvas, "Again", Plate::Green, "Show it again", [&shows] { shows.Show(); });
    again.Rect().Place(Anchor::Lower, {0, 60}, {320, 100});
    again.Object().Add<Breathing>();
}
