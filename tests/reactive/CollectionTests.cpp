#include "reactive/ObservablePile.h"

#include <gtest/gtest.h>

namespace
{
using Lines = std::vector<std::string>;

struct ObservablePileTest : testing::Test {
    // Hears everything that the pile tells: "+a0" a member with its index, "a1" its new index, "-a" its end.
    ObservablePileTest()
    {
        for (const char* member : {"a", "b", "c"})
            Pile.Add(member);
        Pile.ObserveMembership().Subscribe([this](const ObservableListMembership<std::string>& membership) {
            const std::string name = membership.ListMember;
            Heard.push_back("+" + name);
            membership.Index.Subscribe([this, name](int index) { Heard.push_back(name + std::to_string(index)); },
                                       [this, name] { Heard.push_back("|" + name); });
            membership.CancellationToken.OnCancel([this, name] { Heard.push_back("-" + name); });
        });
        Pile.ObserveMembersChanged().Subscribe([this](const std::vector<std::string>& members) {
            std::string all = "=";
            for (const std::string& member : members)
                all += member;
            Heard.push_back(all);
        });
    }
    Lines Take() { return std::exchange(Heard, {}); }

    ObservablePile<std::string> Pile;
    Lines Heard;
};
} // namespace

TEST_F(ObservablePileTest, TellsEachMemberItsPlaceAndItsEnd)
{
    EXPECT_EQ(Take(), (Lines{"+a", "a0", "+b", "b1", "+c", "c2", "=abc"}));
    Pile.Insert(0, "x");
    EXPECT_EQ(Take(), (Lines{"a1", "b2", "c3", "+x", "x0", "=xabc"}));
    Pile.RemoveAt(1);
    EXPECT_EQ(Take(), (Lines{"|a", "-a", "b1", "c2", "=xbc"}));
    Pile.Replace(1, "b");
    EXPECT_EQ(Take(), (Lines{"|b", "-b", "+b", "b1", "=xbc"}));
    EXPECT_FALSE(Pile.Remove("y"));
    EXPECT_THROW(Pile.Insert(4, "y"), std::out_of_range);
    EXPECT_THROW(Pile.RemoveAt(3), std::out_of_range);
    EXPECT_EQ(Take(), Lines());
    Pile.Clear();
    EXPECT_EQ(Take(), (Lines{"|x", "-x", "|b", "-b", "|c", "-c"}));
}

TEST_F(ObservablePileTest, SnappingKeepsTheMembershipsOfWhoStays)
{
    const auto snap = [this](std::vector<const char*> members) {
        Take();
        Pile.SnapTo(members);
        return Take();
    };
    EXPECT_EQ(snap({"a", "b", "c"}), Lines());
    EXPECT_EQ(snap({"c", "b", "a"}), (Lines{"c0", "a2"}));
    EXPECT_EQ(snap({"c", "c", "a"}), (Lines{"|b", "-b", "+c", "c1", "=cca"}));
    EXPECT_EQ(snap({}), (Lines{"|c", "-c", "|c", "-c", "|a", "-a", "="}));
    EXPECT_EQ(snap({}), Lines());
}

TEST(ObservablePile, AHandlerMayEmptyItWhileAMemberComes)
{
    ObservablePile<std::string> pile;
    pile.Add("a");
    std::string heard;
    pile.ObserveMembership().Subscribe([&](const ObservableListMembership<std::string>& membership) {
        heard += membership.ListMember + (membership.CancellationToken.IsCancelled() ? "!" : "");
        membership.Index.Filter([](int index) { return index == 1; }).Subscribe([&pile] { pile.Clear(); });
    });
    pile.Insert(0, "x");
    EXPECT_EQ(heard, "ax!");
    EXPECT_EQ(pile.Count(), 0);
}

TEST(ObservablePile, AHandlerMayChangeItWhileOthersAreReplaced)
{
    const std::vector<std::function<void(ObservablePile<std::string>&)>> changes = {
        [](auto& pile) { pile.Replace(1, "x"); }, [](auto& pile) { pile.SnapTo(std::vector{"c", "x", "a", "y"}); }};
    for (const auto& change : changes) {
        ObservablePile<std::string> pile;
        for (const char* member : {"a", "b", "c"})
            pile.Add(member);
        std::map<std::string, int> views; // as a screen keeps them
        pile.ObserveMembership().Subscribe([&](const ObservableListMembership<std::string>& membership) {
            const std::string name = membership.ListMember;
            ++views[name];
            membership.CancellationToken.OnCancel([&, name] {
                if (--views[name] == 0)
                    views.erase(name);
                if (name == "b") {
                    pile.Clear();
                    pile.Add("last");
                }
            });
        });
        change(pile);
        EXPECT_EQ(std::vector(pile.begin(), pile.end()), std::vector<std::string>{"last"});
        EXPECT_EQ(views, (std::map<std::string, int>{{"last", 1}}));
    }
}
