#pragma once
#include "engine/ui/Button.h"
#include "shell/TestGame.h"
#include "sim/entities/UnitTower.h"

#include <gtest/gtest.h>

// The first level on a phone, once the camera has come down.
struct HudGame : testing::Test, TestGame {
    HudGame() : TestGame({}, 844, 390)
    {
        WaitForBattle();
        Play(3);
    }
    void Play(double seconds = 0.3) { TestGame::Play(seconds); }

    QvSim::SimPlayer& Me() { return Get<ArenaTeamManager>().LocalPlayer.Value()->Player; }
    void GiveEnergy(int energy)
    {
        Me().Energy = energy;
        Me().ReceiveEnergy(0); // so that the interface hears of it
        Play();
    }

    const QvSim::TowerSlot& Slot() { return SlotCalled("slot_home_1"); }
    QvSim::UnitTower* SlugTower() { return World().Get<QvSim::UnitTower>(Slot().SlugTowerRef); }
    void Tap(const QvSim::TowerSlot& slot)
    {
        Player.Press(SeenAt(slot.Position));
        Play();
    }
    void Choose(const std::string& option)
    {
        Player.Press("Options/" + option);
        Play();
    }
    void PressTwice(const std::string& button) // what can't be undone asks once
    {
        Player.Press(button);
        Play(0.6);
        Player.Press(button);
        Play();
    }
    void BuildSlugTower()
    {
        GiveEnergy(200);
        Tap(Slot());
        Choose("unit_cat_infantry");
        PlayUntil([this] { return SlugTower() && SlugTower()->ConstructionOperation.IsComplete; }, 10);
        Play(1);
    }
    bool IsMenuOpen() { return Arena().Get<ReactiveProperty<bool>>("menu_raised").Value(); }
};
