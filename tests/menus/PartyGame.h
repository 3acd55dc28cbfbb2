#pragma once
#include "menus/HomeGame.h"
#include "party/match/MPGameSessionManager.h"

// Somebody who looks for company, and a friend who has a device, too.
class PartyGame : public HomeGame
{
protected:
    explicit PartyGame(int width = 1280, int height = 720) : HomeGame(width, height) {}

    void OpenPartyRoom()
    {
        OpenHome();
        Press("Tabs/Party");
    }
    void SignIn()
    {
        Canvas->Services().Get<GamingServicesInitializer>().SignIn().Forget();
        Player.Wait();
    }
    bool CanPress(std::string_view path) { return Player.Find(path).Get<Button>()->IsInteractable(); }
    using Status = MPPartyService::SearchPartyStatus;
    Status MyStatus() { return Canvas->Services().Get<MPPartyService>().ObservableStatus.Value(); }
    std::string Message() { return IsSeen("Message") ? Player.TextOf("Message/Text") : ""; }

    void AnnHosts(const std::string& place, bool isPrivate = false)
    {
        const Task<bool> hosted = Online.Ann.Party->CreateLobby("Ann's", place, 1, isPrivate);
        Player.Wait(0.5);
        ASSERT_TRUE(hosted.Value());
        Introduce(Online.Ann);
    }
    void AnnJoins()
    {
        const std::string code = Canvas->Services().Get<MPLobbyService>().ConnectedLobby()->LobbyCode;
        const Task<bool> joined = Online.Ann.Party->JoinLobby(code);
        Player.Wait(4);
        ASSERT_TRUE(joined.HasEnded() && joined.Value());
        Introduce(Online.Ann);
        Player.Wait(0.2);
    }
    void JoinAnnByCode()
    {
        Press("Join Friend");
        for (const char letter : Online.Ann.Lobby->ConnectedLobby()->LobbyCode)
            Player.Type({static_cast<char>(std::tolower(letter)), ' '});
        Press(Key::Enter);
        Player.Wait(3);
    }
    void OthersWaitIn(std::initializer_list<const char*> places) // for nobody in particular
    {
        int number = 0;
        for (const char* place : places) {
            Device other(Online.Served, Game.Clock, Online.Wire, "other" + std::to_string(++number));
            other.Lobby->CreateLobby("Party", 1, 2, false, place, 1).Forget();
        }
    }
    static void Introduce(const Device& device)
    {
        MPPlayerInformation& ann = device.Directory.OwnPlayerCommunicator.Value()->PlayerInformation();
        ann.TrySetDisplayName("Ann <size=300%>of the Snails");
        Network_PlayerLoadout loadout;
        loadout.Value.PlayerLevel = 7;
        loadout.Value.Gorvald = {.Category = Gorvald, .Level = 1, .ResId = "gorvald_granny_moss"};
        ann.SetLoadOut(loadout);
    }
    MPCommunicator& Ann() { return *Online.Ann.Directory.OwnPlayerCommunicator.Value(); }
    void AnnSetsOut(const std::string& island, const std::string& level) // and hears its story
    {
        Ann().ServerSetLevelServerRpc(island, level);
        Player.Wait(0.3);
    }
    void AnnFights()
    {
        Ann().SetSelfToReady(true);
        Player.Wait(0.3);
    }
    void AnnGoesTo(const std::string& island, const std::string& level)
    {
        AnnSetsOut(island, level);
        AnnFights();
    }
    void AnnComesHome()
    {
        Ann().ServerSetLevelServerRpc("", "");
        Ann().SetSelfToReady(false);
        Player.Wait(0.5);
    }
};
