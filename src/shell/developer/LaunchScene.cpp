/*
 * Shows a menu from which a developer starts the app's scene with chosen options. BuildLaunchScene
 * makes the widgets and hands them to UIDebugLaunchMenu, whose Inject fills the dropdowns and
 * listens to the two buttons. A press packs the options into DebugLaunchOptions, which travel as a
 * binding for SceneApp.
 */
#include "shell/developer/LaunchScene.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/widgets/Dropdown.h"
#include "shell/developer/DebugLaunchOptions.h"

namespace
{
constexpr float Width = 720;
constexpr float LabelWidth = 220;

class UIDebugLaunchMenu final : public Component
{
public:
    Dropdown* DropdownOnlineEnv = nullptr; // set by the template, like what follows
    Dropdown* DropdownSaveProfile = nullptr;
    Button* ButtonLaunch = nullptr;
    Button* ButtonUnitDisplay = nullptr;

    void Inject(Container& services) override
    {
        _scenes = &services.Get<Scenes>();
        // An entry's position is cast back to the enum on launch, so each array of names must
        // follow its enum's values from zero: the second save entry, at 1, is CreateNew.
        for (const char* name : EnvironmentEndpointNames)
            DropdownOnlineEnv->Add(name);
        for (const char* name : SaveProfileInitializeMethodNames)
            DropdownSaveProfile->Add(name);
        ButtonLaunch->OnPress.Subscribe([this] { OnPressedLaunch(); });
        ButtonUnitDisplay->OnPress.Subscribe([this] { OnPressedUnitDisplay(); });
    }

private:
    void OnPressedLaunch() const
    {
        Load({.OnlineEndpoint = EnvironmentEndpointType(DropdownOnlineEnv->Get()),
              .ProfileInitializeMethod = SaveProfileInitializeMethod(DropdownSaveProfile->Get())});
    }
    // The dropdowns are not read here; the other options keep their defaults, Sandbox and
    // UseExisting.
    void OnPressedUnitDisplay() const { Load({.OpensUnitDisplay = true}); }
    void Load(const DebugLaunchOptions& options) const
    {
        // ForSceneApp copies the options into the function it returns, so the temporary they came
        // from may be gone when the scene is built.
        _scenes->LoadAlone("SceneApp", options.ForSceneApp()).Forget();
    }

    Scenes* _scenes = nullptr;
};

Dropdown& AddChoice(SceneObject& panel, const char* name, const char* words, float y)
{
    Text& label = AddWords(panel, std::string(name) + "Text", words);
    label.Style.Alignment = TextAlignment::Left;
    label.Rect().Place(Anchor::UpperLeft, {40, y}, {LabelWidth, Look::Thumb});
    Dropdown& choice = AddDropdown(panel, name, {});
    // With a panel of 720 and a label of 220 the dropdown is 410 wide, which leaves 14 between the
    // two after the margins of 40 and 36.
    choice.Rect().Place(Anchor::UpperRight, {-36, y}, {Width - LabelWidth - 90, Look::Thumb});
    return choice;
}
} // namespace

void BuildLaunchScene(Scene& scene)
{
    SceneObject& canvas = AddScreenCanvas(scene, "Launch").Object();
    AddSea(canvas);
    SceneObject& screen = AddSafeArea(canvas);
    AddPicture(screen, "Wordmark", "Pictures/wordmark", {}).Rect().Place(Anchor::Upper, {0, -24}, {520, 170});
    SceneObject& panel = AddPanel(screen, "Menu", {Width, 400});
    panel.Rect()->SetAnchoredPosition({0, -74});
    // Inject uses these pointers at once, so they have to be set before it runs, which is the task
    // of the function given here.
    panel.AddWith<UIDebugLaunchMenu>([&panel](UIDebugLaunchMenu& menu) {
        menu.DropdownOnlineEnv = &AddChoice(panel, "Environment", "Online services", -40);
        menu.DropdownSaveProfile = &AddChoice(panel, "Save", "Saved game", -144);
        menu.ButtonUnitDisplay =
            &AddButton(panel, "UnitDisplay", Plate::Blue, {"Look at slugs", "Pictures/hud/kind_slug"});
        menu.ButtonUnitDisplay->Rect().Place(Anchor::LowerLeft, {36, 36}, {310, 100});
        menu.ButtonLaunch = &AddButton(panel, "Launch", Plate::Green, {"Start the game", "Pictures/hud/play"});
        menu.ButtonLaunch->Rect().Place(Anchor::LowerRight, {-36, 36}, {326, 100});
    });
}
