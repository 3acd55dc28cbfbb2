#pragma once
#include "encounters/CavernSteps.h"
#include "encounters/ISceneManager.h"
#include "engine/ui/UIRect.h"
#include "hub/CavernHubController.h"
#include "profile/ProfileInterface.h"
#include "shell/TestGame.h"
#include "stage/places/Place.h"

// The real game, with the player at home.
struct HubGame : TestGame {
    explicit HubGame(int width = 1280, int height = 720) : TestGame({}, width, height)
    {
        WaitForBattle();
        ComeHome();
    }

    Container& Menu() { return Engine.Scenes.Find("SceneMenu")->Services(); }
    LocalProfile& Profile() { return Menu().Get<LocalProfile>(); }
    ProfileInterface& Operations() { return Menu().Get<ProfileInterface>(); }
    Place& Hub() { return *Menu().Get<CavernHubController>().LoadedCavern().Value(); }

    void ComeHome() { WaitFor(Scenes().LoadHomeMenu(MainMenuTab::Cavern)); }
    void ComeToIsland(const std::string& id)
    {
        WaitFor(Scenes().LoadHomeMenu(*Menu().Get<Data::QvDataLibrary>().Islands.TryGet(id)));
    }
    void Win(const std::string& zoneId)
    {
        const auto zone = Menu().Get<Data::QvDataLibrary>().WorldZones.TryGet(zoneId);
        End(Operations().FinishLevel(*zone, 1, 0));
    }
    void Tell(const std::string& story) { End(Operations().CompleteNode(story)); }
    void Complete(const std::string& cavernId, const std::string& upTo = {})
    {
        for (const std::string& step : StepsOf(Menu().Get<Data::QvDataLibrary>(), cavernId, upTo))
            Tell(step);
    }

    // Taps something that stands in the hub, at a third of its height.
    void Tap(const std::string& thing)
    {
        const SceneObject& object = Hub().Find(thing);
        const Camera& camera = Menu().Get<Camera>();
        Player.Press(*camera.WorldToScreen(object.Position() + Vector3{0, 0.6f, 0}));
        Player.Wait(0.5);
    }

    template <class T>
    void End(const Task<T>& operation)
    {
        while (!operation.HasEnded())
            Player.Wait();
    }

private:
    ISceneManager& Scenes() { return Engine.Scenes.Find("SceneApp")->Services().Get<ISceneManager>(); }
    void WaitFor(const Task<>& coming)
    {
        End(coming);
        Player.Wait(2); // until the camera stands still
    }
};
