/*
 * Gives a battle a small interface: the local player's energy, a row of slugs to drag onto the
 * ground, a row of towers to build on a slot, and a window with the result. The player's wishes
 * leave through ArenaCommandInterface, while energy and the end of the game arrive through
 * subscriptions. BeginBattle sets these up and needs the local player to exist already.
 */
#include "shell/arena/PlainHud.h"

#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/IArenaHud.h"
#include "arena/battle/IBattleExit.h"
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaTowerSlot.h"
#include "arena/views/IArenaMenus.h"
#include "data/QvDataLibrary.h"
#include "engine/assets/Assets.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Build.h"
#include "engine/ui/Button.h"
#include "engine/ui/Plate.h"
#include "engine/ui/PointerHandlers.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/UIRect.h"
#include "sim/kinds/ISimSlugInstanceData.h"

namespace
{
// Drag it to where the slugs shall go.
class SlugButton final : public Component, public IDragHandler
{
public:
    std::string SlugId;

    void OnDrag(const PointerEvent&) override {}
    void OnEndDrag(const PointerEvent& event) override
    {
        const Ray ray = event.Camera->ScreenToRay(event.Position);
        // Finds where the pointer's ray meets the ground at height zero. From a height of 10 with
        // a direction of -0.5 in Y the factor is 20, and 10 + 20 * -0.5 gives 0. The ray must not
        // run level, or there is no such point.
        const Vector3 ground = ray.Origin + ray.Direction * (-ray.Origin.Y / ray.Direction.Y);
        Object().Services().Get<ArenaCommandInterface>().SpawnTrainedSlugs(ground, SlugId);
    }
};

class PlainHud final : public Component, public IArenaHud, public IArenaMenus
{
public:
    void Inject(Container& services) override { _services = &services; }

    void BeginBattle(Task<ArenaCompletionResult>) override
    {
        SceneObject& canvas = Object();
        ArenaPlayer* player = _services->Get<ArenaTeamManager>().LocalPlayer.Value();
        Text& energy = AddText(canvas, "Energy", "", 36);
        energy.Rect().Place(Anchor::UpperLeft, {24, -16}, {200, 48});
        // The lambda holds a bare reference to the text, so the subscription must not outlive it;
        // it is tied to this component, which sits on the same canvas.
        player->PresentationEnergy().Subscribe([&energy](Fixed value) { energy.Set(value.ToString()); }).AddTo(*this);

        SceneObject& row = AddRow(canvas, "Slugs");
        row.Rect()->Place(Anchor::Lower, {0, 16}, {600, 100});
        for (const auto& slug : player->Player.Loadout.Slugs.All) {
            Button& button = AddButton(row, slug->ResourceId,
                                       _services->Get<Assets>().Get<Picture>("SlugIcons/" + slug->ResourceId), "", {});
            button.Object().Add<SlugButton>().SlugId = slug->ResourceId;
        }
        _services->Get<IReadOnlyArenaObservables>()
            .GameOverAndEndSequenceFinished()
            .Subscribe([this](const GameSummary& summary) { ShowEnd(summary); })
            .AddTo(*this);
    }
    void PlayDialogue(const std::string&) override {}

    void OpenBuildMenu(ArenaTowerSlot& slot) override
    {
        // Only one build row is open at a time: a second call takes the former away, and with it
        // the buttons for the earlier slot.
        if (_menu)
            _menu->Destroy();
        _menu = AddRow(Object(), "Build");
        _menu->Rect()->Place(Anchor::Center, {0, 0}, {600, 100});
        const auto& loadout = _services->Get<ArenaTeamManager>().LocalPlayer.Value()->Player.Loadout;
        // Each button copies the id but refers to the slot itself, so the slot must outlive the
        // row. The id must also be a key of SlugAgents, which supplies the record for the command.
        for (const auto& slug : loadout.Slugs.All)
            AddButton(*_menu, slug->ResourceId,
                      _services->Get<Assets>().Get<Picture>("Pictures/slug_towers/" + slug->ResourceId), "",
                      [this, &slot, id = slug->ResourceId] {
                          const auto record = _services->Get<Data::QvDataLibrary>().SlugAgents.TryGet(id);
                          _services->Get<ArenaCommandInterface>().BuildSlugTower(slot.Slot(), *record);
                          _menu->Destroy();
                      });
    }
    void OpenSlugTowerMenu(ArenaUnitTower&, bool) override {}
    void OpenDefenseTowerMenu(ArenaDefenseTower&, bool) override {}
    void OpenNexusMenu(ArenaNexus&) override {}
    void OpenResourcePatchMenu(ArenaResourcePatch&) override {}
    void OpenGeyserMenu(ArenaResourceGeyser&) override {}

private:
    void ShowEnd(const GameSummary& summary)
    {
        Plate& window = AddPanel(Object(), "GameOver");
        window.Rect().Place(Anchor::Center, {}, {420, 240});
        const bool isWon = summary.Outcome.LocalPlayerVictorious();
        AddText(window.Object(), "Title", isWon ? "Victory!" : "Defeat!", 40)
            .Rect()
            .Place(Anchor::Upper, {0, -24}, {380, 60});
        // The summary is captured by value, because the press comes after ShowEnd has returned and
        // its reference may no longer hold. The controller finishes before the battle is left.
        AddButton(window.Object(), "OK", [this, summary] {
            _services->Get<ArenaController>().Finish();
            _services->Get<IBattleExit>().LeaveBattle(summary);
        }).Rect().Place(Anchor::Lower, {0, 24}, {200, 56});
    }

    Container* _services = nullptr;
    Handle<SceneObject> _menu;
};
} // namespace

void AddPlainHud(Scene& scene)
{
    PlainHud& hud = AddScreenCanvas(scene, "HUD").Object().Add<PlainHud>();
    // One instance answers for both interfaces, so the menus open on the canvas that carries the
    // HUD.
    scene.Services().Bind<PlainHud, IArenaHud, IArenaMenus>().Instance(hud);
}
