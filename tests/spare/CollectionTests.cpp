/*
 * Checks what the observable collections tell their subscribers. Each test subscribes first, lets
 * the callback write to a string or map, changes the collection and compares. The strings keep the
 * order of the notices, so they pin down the sequence as well as the content.
 */
#include "spare/reactive/ObservablePileUtilities.h"
#include "spare/reactive/SortedList.h"

#include <gtest/gtest.h>

TEST(SortedList, TellsWhichEndsChanged)
{
    struct Layer {
        std::string Name;
        int Priority;
        bool operator==(const Layer&) const = default;
    };
    // The order looks at Priority alone, while Remove looks for an equal element. So {"?", 5}
    // matches nobody, although m and n have that priority, and no mutation is published.
    SortedList<Layer> list([](const Layer& a, const Layer& b) { return a.Priority - b.Priority; });
    // An empty list answers with a default element.
    EXPECT_EQ(list.Last(), Layer());
    std::string heard;
    list.OnMutation.Subscribe([&](const SortedListMutation<Layer>& mutation) {
        heard = (mutation.Change == SortedListMutation<Layer>::ChangeType::ElementAdded ? "+" : "-") +
                mutation.Element.Name + (mutation.FirstChanged ? " first" : "") + (mutation.LastChanged ? " last" : "");
    });
    struct Case {
        bool Adds;
        Layer Element;
        std::string Heard, Order;
    };
    // Elements of equal priority keep the order in which they were added: n goes behind m, both
    // with 5, and neither end changes.
    for (const Case& c : {Case{true, {"m", 5}, "+m first last", "m"}, Case{true, {"z", 9}, "+z last", "mz"},
                          Case{true, {"a", 1}, "+a first", "amz"}, Case{true, {"n", 5}, "+n", "amnz"},
                          Case{false, {"?", 5}, "", "amnz"}, Case{false, {"z", 9}, "-z last", "amn"},
                          Case{false, {"a", 1}, "-a first", "mn"}, Case{false, {"m", 5}, "-m first", "n"},
                          Case{false, {"n", 5}, "-n first last", ""}}) {
        heard.clear();
        if (c.Adds)
            list.Add(c.Element);
        else
            list.Remove(c.Element);
        std::string order;
        for (const Layer& layer : list)
            order += layer.Name;
        EXPECT_EQ(heard, c.Heard);
        EXPECT_EQ(order, c.Order);
    }
}

TEST(ObservablePileUtilities, ArraysAndCountsFollowThePile)
{
    ObservablePile<std::string> pile;
    std::string heard;
    // The array is published when a member comes or goes and also when an index moves; the count
    // follows the members alone. That is why RemoveAt gives [b] twice, the second time for the new
    // index of b, but one 1.
    ObserveAsArray(pile).Subscribe([&](const std::vector<std::string>& members) {
        heard += '[';
        for (const std::string& member : members)
            heard += member;
        heard += ']';
    });
    ObserveCount(pile.ObserveMembership()).Subscribe([&](int count) { heard += std::to_string(count); });
    // Hands over what was heard and empties it, so the next check sees new notices only.
    const auto take = [&heard] { return std::exchange(heard, {}); };
    EXPECT_EQ(take(), "[]0");
    pile.Add("b");
    pile.Insert(0, "a");
    EXPECT_EQ(take(), "[b]1[b][ab]2"); // the new index of b comes first
    pile.RemoveAt(0);
    EXPECT_EQ(take(), "[b]1[b]");
}

TEST(ObservablePileUtilities, StackedPilesAreIndexedAsOne)
{
    ObservablePile<std::string> first, second, third;
    first.SnapTo(std::vector<const char*>{"a", "b"});
    second.Add("c");
    third.Add("d");
    std::map<std::string, int> indices;
    StackPiles(first, second, third).Subscribe([&](const ObservableListMembership<std::string>& membership) {
        const std::string name = membership.ListMember;
        // Without TakeUntil, a late index could write the entry again after the member has left.
        // The name is captured by value because these callbacks run after the local one is gone.
        membership.Index.TakeUntil(membership.CancellationToken).Subscribe([&, name](int i) { indices[name] = i; });
        membership.CancellationToken.OnCancel([&, name] { indices.erase(name); });
    });
    using Indices = std::map<std::string, int>;
    EXPECT_EQ(indices, (Indices{{"a", 0}, {"b", 1}, {"c", 2}, {"d", 3}}));
    first.Add("e");
    EXPECT_EQ(indices, (Indices{{"a", 0}, {"b", 1}, {"e", 2}, {"c", 3}, {"d", 4}}));
    // Losing a and c moves e from 2 to 1 and d from 4 to 2, across the borders of the piles.
    first.Remove("a");
    second.Clear();
    EXPECT_EQ(indices, (Indices{{"b", 0}, {"e", 1}, {"d", 2}}));
}

TEST(ObservablePileUtilities, CombinedSourcesAreTheFirstAndThenTheOthers)
{
    const std::vector<int> others{2, 3};
    const auto combined = CombineSources(1, others);
    EXPECT_TRUE(std::ranges::equal(combined, std::vector{1, 2, 3}));
    EXPECT_TRUE(std::ranges::equal(CombineSources(1, {}), std::vector{1}));
}

TEST(ObservablePileUtilities, AViewEndsWithTheLastMember)
{
    Subject<ObservableListMembership<int>> memberships;
    const CancelSource membership;
    std::string heard;
    ObserveCount<int>(memberships).Subscribe([&](int count) { heard += std::to_string(count); }, [&] { heard += '|'; });
    memberships.Publish({7, Just(0), membership.Token()});
    // The source ends while a member is still there, so the view stays open. Cancelling the
    // membership brings the count to 0, and then the view completes.
    memberships.Complete();
    EXPECT_EQ(heard, "01");
    membership.Cancel();
    EXPECT_EQ(heard, "010|");
}
