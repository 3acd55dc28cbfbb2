#pragma once
#include "engine/scene/Component.h"
#include "hub/CavernHubPrefabManager.h"
#include "reactive/ReactiveProperty.h"
#include "stage/camera/CameraOrientationLayer.h"
#include "stage/camera/ICameraBoundsProvider.h"

class ArenaCameraViewController;
class Camera;
class CameraComposer;
class CavernHubFocusManager;
class FrameWaits;
class HubLabels;
class LocalProfile;
class Place;
class ProfileInterface;
class Screen;
class UICavernHubStandardShop;
namespace Data
{
struct QvDataLibrary;
}

// The hub of the realm in which the player is. It stands below its object, and another one takes its place when the
// player goes to another realm.
class CavernHubController final : public Component, public ICameraBoundsProvider
{
public:
    HubLabels* Labels = nullptr; // set when the room of the menu is built, like the next one
    UICavernHubStandardShop* Stall = nullptr;

    const ReadOnlyReactiveProperty<Place*>& LoadedCavern() const { return _loadedCavern; }
    Box Bounds() const override; // of the hub's land, once the camera has shown it

    void Inject(Container& services) override;
    void Awake() override;
    void OnDestroy() override;

private:
    void LeaveLostPlaces();
    void OnCurrentRealmIdChanged(const std::string& realmId);
    void OnCurrentCavernIdChanged(const std::string& cavernId);
    Task<> LoadCavernHub(std::string realmId);
    void Replace(const Data::PlaceData& hub);
    void Populate(Place& place, const Data::PlaceData& hub);
    void LetOthersHide(const Place& place);
    void LookHome();
    Task<> PlayIntro();

    Container* _services = nullptr;
    const LocalProfile* _player = nullptr;
    Data::QvDataLibrary* _library = nullptr;
    Screen* _screen = nullptr;
    CavernHubPrefabManager* _hubs = nullptr;
    CavernHubFocusManager* _focus = nullptr;
    Camera* _camera = nullptr;
    FrameWaits* _frames = nullptr;
    ProfileInterface* _profileInterface = nullptr;
    Handle<CameraComposer> _camComposer;
    Handle<ArenaCameraViewController> _camController;
    CameraOrientationLayer _intro;
    ReactiveProperty<Place*> _loadedCavern{nullptr};
    bool _hasShown = false; // the whole hub, for the first time
};
