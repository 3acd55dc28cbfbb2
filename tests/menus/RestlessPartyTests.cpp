#include "menus/PartyGame.h"

#include <random>

namespace
{
// Two friends who do whatever comes to their minds, tap twice and lose their connections. One of them has a screen.
class RestlessParty : public PartyGame
{
protected:
    void BeRestless(unsigned seed, bool annHosts)
    {
        _dice.seed(seed);
        OpenPartyRoom();
        for (int i = 0; i < 500; ++i) {
            const int choice = Roll(16);
            if (choice == 0)
                Player.Press(Key::Escape);
            else if (choice == 1)
                Online.Me.Service.IsAway = Roll(3) == 0;
            else if (choice == 2)
                Online.Wire.Break(Roll(2) == 0 ? "ann" : "me");
            else if (choice < 6)
                LetAnnDoSomething(annHosts);
            else
                PressSomething(annHosts);
            Player.Wait(0.1 * Roll(20));
        }
        Online.Me.Service.IsAway = false;
    }
    void MeetAgain()
    {
        auto& mine = Canvas->Services().Get<MPPartyService>();
        for (MPPartyService* party : {&mine, Online.Ann.Party.get()}) {
            party->CancelTask();
            party->LeaveParty().Forget();
        }
        Player.Wait(45); // until the lobbies have forgotten both
        const Task<bool> hosted = mine.CreateLobby("Mine", "island_interlands", 1, true);
        Player.Wait(5);
        ASSERT_TRUE(hosted.HasEnded() && hosted.Value());
        AnnJoins();
    }

private:
    int Roll(int sides) { return std::uniform_int_distribution(0, sides - 1)(_dice); }
    void LetAnnDoSomething(bool hosts)
    {
        MPPartyService& party = *Online.Ann.Party;
        const auto& mine = Canvas->Services().Get<MPLobbyService>().ConnectedLobby();
        const int choice = Roll(4);
        if (choice == 0)
            party.LeaveParty().Forget();
        else if (party.IsHost() && Online.Ann.Directory.OwnPlayerCommunicator.Value())
            choice == 1 ? AnnComesHome() : AnnGoesTo("island_interlands", "level_chapter1_stage1");
        else if (!_search.HasEnded())
            party.CancelTask();
        else if (hosts)
            _search = party.CreateLobby("Ann's", "island_interlands", 1, false);
        else if (mine)
            _search = choice == 1 ? party.FindParty("", 1) : party.JoinLobby(mine->LobbyCode);
    }
    void PressSomething(bool annHosts) // this network has one host at most
    {
        std::vector<const Button*> buttons;
        for (const Button* button : Canvas->GetAllBelow<Button>()) {
            const std::string path = button->Object().Path();
            if (button->IsInteractable() && !(annHosts && (path.ends_with("Submit") || path.ends_with("Lead Party"))))
                buttons.push_back(button);
        }
        const SceneObject& object =
            buttons.at(static_cast<std::size_t>(Roll(static_cast<int>(buttons.size()))))->Object();
        const Vector2 place = object.ToWorld().Point(Vector3(object.Rect()->Area().Center())).Flat();
        for (int times = 1 + Roll(3) / 2; times > 0; --times)
            Player.PressAtOnce(place); // the first press may have taken the button away
    }

    std::mt19937 _dice;
    Task<bool> _search = CompletedTask(false); // Ann's
};
} // namespace

TEST_F(RestlessParty, CanMeetAgainAfterHosting)
{
    BeRestless(3, false);
    MeetAgain();
}

TEST_F(RestlessParty, CanMeetAgainAfterJoining)
{
    BeRestless(4, true);
    MeetAgain();
}
