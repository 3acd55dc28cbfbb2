#include "menus/PartyGame.h"
#include "menus/ScreenSizes.h"

namespace
{
// All that players of a party see, from both sides: to be looked at.
class PartyPictures : public PartyGame, public testing::WithParamInterface<ScreenSize>
{
protected:
    PartyPictures() : PartyGame(GetParam().Width, GetParam().Height) {}
    void Picture(const std::string& name)
    {
        Player.Wait(0.4);
        SavePicture("party_" + name + "_" + GetParam().Name);
        SCOPED_TRACE(name);
        CheckWords();
    }
};
} // namespace

TEST_P(PartyPictures, ShowTheHostsSide)
{
    OthersWaitIn({"island_interlands", "island_chillybean", "island_interlands", "cavern_earth", "nowhere"});
    OpenPartyRoom();
    Picture("1_lobbies");
    Press("Side/Host");
    Picture("2_host");
    Press("CreateLobby/Submit");
    Picture("3_waiting");
    Press("Tabs/Cavern");
    Press("island_interlands");
    Picture("4_postcard");
    Press("Lead Party");
    Picture("5_stages");
    AnnJoins();
    Picture("6_stages_with_friend");
    Press("NavBar/Back");
    Press("Tabs/Party");
    Picture("7_friend");
    Press("Tabs/World");
    Press("Doors/Content/zone_mossy_hall");
    Picture("8_alone");
}

TEST_P(PartyPictures, ShowTheGuestsSide)
{
    Own(Unit, Data::ItemRarityType::Normal, 1, "slug_mender"); // not in the team yet
    OpenPartyRoom();
    Picture("11_nobody");
    Press("Join Friend");
    Picture("12_code");
    Press(Key::Escape);
    Press("Quick Join");
    Picture("13_no_lobby");
    Press(Key::Escape);
    OthersWaitIn({"island_interlands"}); // but they can't be reached
    Press("Quick Join");
    Picture("14_search");
    Press("FindingMatch/Cancel");
    Player.Wait(1);
    AnnHosts("island_chillybean");
    Press("Tabs/Cavern");
    Press("island_chillybean");
    Press("Join Party");
    Player.Wait(12);
    Picture("15_room_for_one_more");
    Press("AvailableUnit/Continue");
    Picture("16_waiting");
    Press(Key::Escape);
    AnnSetsOut("island_chillybean", "level_chapter1_stage5");
    Picture("17_setting_out");
    AnnFights();
    Picture("18_stage");
    AnnComesHome();
    Picture("19_no_stage");
    Online.Ann.Party->LeaveParty().Forget();
    Player.Wait(1);
    Picture("20_the_end");
}

TEST_P(PartyPictures, ShowAFullChestAndNoServices)
{
    Save().CrownChestProgressMultiplayer = {.Count = 5, .Max = 5, .MagicFind = 30};
    Online.IsSignedIn = false;
    OpenPartyRoom();
    Picture("21_unavailable");
    SignIn();
    Picture("22_full_chest");
    Press("Side/Host");
    Press("CreateLobby/Submit");
    Picture("23_full_chest_in_party");
    Press("CrownChest/Claim");
    Player.Wait(1);
    Picture("24_loot");
}

INSTANTIATE_TEST_SUITE_P(, PartyPictures,
                         testing::Values(ScreenSize{"phone", 844, 390}, ScreenSize{"wide", 1280, 720},
                                         ScreenSize{"tablet", 1024, 768}),
                         [](const auto& test) { return test.param.Name; });
