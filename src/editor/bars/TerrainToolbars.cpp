#include "base/Text.h"
#include "data/Record.h"
#include "editor/bars/Bar.h"
#include "editor/map/MapEditorEnvironmentProvider.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "look/widgets/Dropdown.h"
#include "schema/places_generated.h"

#include <cstdio>

namespace QvEd
{
namespace
{
struct TerrainChoice {
    const char* Name;
    TileTerrainType Terrain;
    decltype(&Data::ArenaEnvironmentData::PitTiles) Tiles;
};
constexpr TerrainChoice Terrains[] = {{"Pit", TileTerrainType::Pit, &Data::ArenaEnvironmentData::PitTiles},
                                      {"Path", TileTerrainType::Path, &Data::ArenaEnvironmentData::PathTiles},
                                      {"Ground", TileTerrainType::Ground, &Data::ArenaEnvironmentData::GroundTiles},
                                      {"Cliff", TileTerrainType::Cliff, &Data::ArenaEnvironmentData::CliffTiles}};

void ShowWhilePainting(SceneObject& bar)
{
    const auto& tools = bar.Services().Get<MapEditorTools>();
    ShowWhile(bar, tools, [&tools] { return tools.ActiveTool.Value() == MapEditorTool::Terrain; });
}

// A tile as it lies on the map, with an outline.
Image& AddTile(SceneObject& button)
{
    SceneObject& flat = button.AddChild("Tile");
    flat.Rect()->Place(Anchor::Upper, {0, -5}, {44, 44});
    flat.SetLocalScale({1, 0.58f, 1});
    Image* face = nullptr;
    for (const float size : {46.0f, 39.0f}) {
        face = &AddPicture(flat, "Face", PicturePtr(), {size, size});
        face->Object().SetLocalRotation(Quaternion::Euler(0, 0, 45));
        face->Tint = Look::Ink;
    }
    face->Tint = Colors::White;
    return *face;
}
} // namespace

void AddTerrainToolbar(SceneObject& screen)
{
    SceneObject& bar = AddBar(screen, "Terrains", Anchor::UpperLeft, {12, -128}, BarShape::Column);
    const auto& tools = bar.Services().Get<MapEditorTools>();
    auto& provider = bar.Services().Get<MapEditorEnvironmentProvider>();
    for (const TerrainChoice& choice : Terrains) {
        Button& button = AddChoice(bar, choice.Name, nullptr, tools.SelectedTerrain, choice.Terrain);
        button.Content->GetBelow<Text>(true)->Rect().Fill(0, 0, -5, 46);
        Image& tile = AddTile(*button.Content);
        const auto show = [&tile, &provider, &choice] {
            const Data::ArenaEnvironmentData& environment = provider.Environment();
            tile.Picture = FindPicture(tile.Object(), environment.TileFolder()->str() +
                                                          (environment.*choice.Tiles)()->Get(0)->Tile()->str());
        };
        provider.OnEnvironmentChanged.Subscribe(show).AddTo(tile);
        show();
    }
    ShowWhilePainting(bar);
}

void AddEnvironmentToolbar(SceneObject& screen)
{
    SceneObject& bar = AddBar(screen, "Environment", Anchor::LowerLeft, {12, 8}, BarShape::Row);
    auto& provider = bar.Services().Get<MapEditorEnvironmentProvider>();
    Dropdown& dropdown = AddDropdown(bar, "Choice", provider.EnvironmentIds(), [&provider](int index) {
        provider.LoadEnvironment(provider.EnvironmentIds()[std::size_t(index)]);
    });
    dropdown.Rect().SetSizeDelta({310, 92});
    dropdown.SetQuietly(int(std::ranges::find(provider.EnvironmentIds(), provider.EnvironmentId()) -
                            provider.EnvironmentIds().begin()));
    ShowWhilePainting(bar);
}

void AddHeightSliderToolbar(SceneObject& screen)
{
    SceneObject& bar = AddPanel(screen, "Height", {560, 110}, Sheet::Dark);
    bar.Rect()->Place(Anchor::LowerLeft, {350, 8}, {560, 110});
    Text& title = AddWords(bar, "Title", "", Look::SmallSize, Look::QuietPaper);
    title.Rect().Place(Anchor::UpperLeft, {24, -10}, {380, 26});
    title.Style.Alignment = TextAlignment::Left;
    SceneObject& value = AddPanel(bar, "Value", {}, Sheet::Inset);
    value.Rect()->Place(Anchor::Right, {-14, 2}, {110, 72});
    Text& number = AddWords(value, "Number", "");
    number.Rect().Fill(8);

    const auto& tools = bar.Services().Get<MapEditorTools>();
    auto& provider = bar.Services().Get<MapEditorEnvironmentProvider>();
    Slider& slider = AddSlider(bar, "Slider", 0, [&tools, &provider](float height) {
        provider.SetHeightOn(tools.SelectedTerrain.Value(), height);
    });
    slider.Rect().Place(Anchor::LowerLeft, {24, 8}, {390, 64});
    slider.SetRange(-0.5f, 1);
    const auto show = [&tools, &provider, &slider, &number, &title] {
        const auto chosen = std::ranges::find(Terrains, tools.SelectedTerrain.Value(), &TerrainChoice::Terrain);
        slider.IsInteractable = chosen != std::end(Terrains);
        title.Set(slider.IsInteractable ? Format("{0}: height of props", chosen->Name) : "Choose a terrain");
        const float height = provider.HeightOn(tools.SelectedTerrain.Value());
        char text[16];
        std::snprintf(text, sizeof text, "%.2f", double(height));
        number.Set(text);
        slider.SetQuietly(height);
    };
    provider.OnEnvironmentChanged.Subscribe(show).AddTo(slider);
    provider.OnHeightsChanged.Subscribe(show).AddTo(slider);
    tools.SelectedTerrain.Subscribe([show](TileTerrainType) { show(); }).AddTo(slider);
    ShowWhilePainting(bar);
}
} // namespace QvEd
