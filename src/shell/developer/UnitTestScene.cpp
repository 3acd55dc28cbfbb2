#include "shell/developer/UnitTestScene.h"

#include "base/Log.h"
#include "data/QvDataLibrary.h"
#include "data/maps/TileTypeEncoder.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/TouchArea.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/widgets/Dropdown.h"
#include "schema/design_generated.h"
#include "shell/developer/ModelHolder.h"
#include "stage/Stage.h"
#include "stage/effects/TeamRing.h"
#include "stage/ground/MapGround.h"

namespace
{
constexpr int IsletSide = 5; // in tiles
constexpr auto Grass =
    QvSim::TileTypeEncoder::Encode(QvSim::TileTerrainType::Ground, QvSim::TileTerrainType::Ground, {});
constexpr float CameraDistance = 30;
constexpr float ColumnWidth = 320;

class UnitTestUI final : public Component
{
public:
    Dropdown* UnitSelectionDropdown = nullptr; // set by the template, like what follows
    Dropdown* TeamColorSelectionDropdown = nullptr;
    Dropdown* PlayerColorSelectionDropdown = nullptr;
    ::ModelHolder* ModelHolder = nullptr;

    void Inject(Container& services) override
    {
        _slugs = &services.Get<Data::QvDataLibrary>().SlugAgents;
        _colors = &services.Get<GameAssetsScriptable>().TeamColors;
    }

    void Start() override
    {
        for (const auto& [id, slug] : _slugs->AllPairs())
            UnitSelectionDropdown->Add(Data::Text(slug->Name()));
        for (const char* team : {"Home", "Away"})
            TeamColorSelectionDropdown->Add(team);
        UnitSelectionDropdown->OnChanged.Subscribe([this](int index) { UnitSelectionChanged(index); });
        TeamColorSelectionDropdown->OnChanged.Subscribe([this](int index) { TeamColorSelectionChanged(index); });
        PlayerColorSelectionDropdown->OnChanged.Subscribe([this](int index) { PlayerColorSelectionChanged(index); });
        UnitSelectionChanged(0);
        TeamColorSelectionChanged(0);
    }

private:
    void UnitSelectionChanged(int index)
    {
        _unit = _slugs->AllPairs().at(static_cast<std::size_t>(index)).second;
        UpdateDisplayedUnit();
    }

    void TeamColorSelectionChanged(int index)
    {
        _team = index == 0 ? &_colors->GenericHomeTeamColors : &_colors->GenericAwayTeamColors;
        PlayerColorSelectionDropdown->Clear();
        for (const TeamColor& color : PlayerColors())
            PlayerColorSelectionDropdown->Add(LabelOf(color.ColorTextMain));
        PlayerColorSelectionChanged(0);
    }

    void PlayerColorSelectionChanged(int index)
    {
        _player = &PlayerColors().at(static_cast<std::size_t>(index));
        UpdateDisplayedUnit();
    }

    void UpdateDisplayedUnit() const
    {
        if (_team && _player)
            ModelHolder->ChangeRig(_unit, *_player, *_team);
        else
            Log::Information("Colors have not been selected yet");
    }

    const std::vector<TeamColor>& PlayerColors() const
    {
        return _team == &_colors->GenericHomeTeamColors ? _colors->HomePlayerColors : _colors->AwayPlayerColors;
    }

    static std::string LabelOf(const Color& color)
    {
        char digits[8];
        std::snprintf(digits, sizeof digits, "%02X%02X%02X", int(std::lround(color.R * 255)),
                      int(std::lround(color.G * 255)), int(std::lround(color.B * 255)));
        return std::string("<color=#") + digits + ">" + digits;
    }

    const Data::DataGroup<Data::UnitAgentData>* _slugs = nullptr;
    const TeamColorScriptable* _colors = nullptr;
    Data::Record<Data::UnitAgentData> _unit;
    const TeamColor* _team = nullptr;
    const TeamColor* _player = nullptr;
};

Camera& AddCamera(Scene& scene)
{
    const Vector3 down{1, -0.9f, 1}, middle{0, 0.45f, 0};
    Camera& camera = scene.AddObject("Camera").Add<Camera>();
    camera.FieldOfView = 6;
    camera.Aim(middle - Normalized(down) * CameraDistance, down);
    scene.Services().Bind<Camera>().Instance(camera);
    return camera;
}

// An islet that turns with the slug.
void AddIslet(SceneObject& turning)
{
    SceneObject& ground = turning.AddChild("Islet");
    ground.SetLocalPosition(Vector3{-1, 0, -1} * (IsletSide / 2.0f));
    const auto& environments = turning.Services().Get<ArenaAssetLibrary>().ArenaEnvironments;
    ground.Add<MapGround>().Lay({IsletSide, IsletSide, [](int, int) { return Grass; }},
                                *environments.Get("env_meadow"));
}

ModelHolder& AddModelHolder(Scene& scene, Camera& camera)
{
    SceneObject& object = scene.AddObject("Model");
    object.Add<TouchArea>().MakeGround();
    object.Add<SinglePointerInputModule>();
    object.Add<PinchInputModule>();
    auto& holder = object.Add<ModelHolder>();
    holder.RootParent = &object.AddChild("Turning");
    holder.Ring = &holder.RootParent->Add<TeamRing>(1.3f);
    holder.MainCamera = &camera;
    AddIslet(*holder.RootParent);
    return holder;
}

Dropdown& AddChoice(SceneObject& column, const char* name, const char* words)
{
    AddWords(column, std::string(name) + "Text", words, Look::SmallSize, Look::QuietPaper);
    Dropdown& choice = AddDropdown(column, name, {});
    choice.Rect().SetSizeDelta({ColumnWidth - 40, Look::Thumb});
    return choice;
}

void AddChoices(SceneObject& screen, ModelHolder& holder)
{
    SceneObject& panel = AddPanel(screen, "Choices", {ColumnWidth, 424}, Sheet::Dark);
    panel.Rect()->SetAnchor(Anchor::Left).SetPivot(Anchor::Left).SetAnchoredPosition({Look::Margin, -44});
    SceneObject& column = AddColumn(panel, "Column", 4);
    panel.AddWith<UnitTestUI>([&](UnitTestUI& ui) {
        ui.UnitSelectionDropdown = &AddChoice(column, "Unit", "Slug");
        ui.TeamColorSelectionDropdown = &AddChoice(column, "Team", "Team");
        ui.PlayerColorSelectionDropdown = &AddChoice(column, "Player", "Player");
        ui.ModelHolder = &holder;
    });
}

void AddAnimations(SceneObject& screen, ModelHolder& holder)
{
    SceneObject& column = AddColumn(screen, "Animations", 8);
    column.Rect()->SetAnchor(Anchor::Right).SetPivot(Anchor::Right).SetAnchoredPosition({-Look::Margin, 0});
    for (auto [name, play] : {std::pair{"Spawn", &ModelHolder::PlaySpawn},
                              {"Idle", &ModelHolder::PlayIdle},
                              {"March", &ModelHolder::PlayMarch},
                              {"Death", &ModelHolder::PlayDeath},
                              {"Take damage", &ModelHolder::PlayTakeDamage},
                              {"Ability", &ModelHolder::PlayUseAbility}})
        AddButton(column, name, Plate::Blue, name, [&holder, play] { (holder.*play)(); })
            .Rect()
            .SetSizeDelta({220, Look::Thumb});
}
} // namespace

void BuildUnitTestScene(Scene& scene)
{
    Container& services = scene.Services();
    Camera& camera = AddCamera(scene);
    BindStageBodies(services);
    ModelHolder& holder = AddModelHolder(scene, camera);
    SceneObject& screen = AddSafeArea(AddScreenCanvas(scene, "Screen").Object());
    AddBackButton(screen, [&services] { services.Get<Scenes>().LoadAlone("SceneLaunch").Forget(); });
    AddChoices(screen, holder);
    AddAnimations(screen, holder);
}
