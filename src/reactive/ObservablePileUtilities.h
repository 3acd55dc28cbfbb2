#pragma once
#include "reactive/Combine.h"
#include "reactive/ObservablePile.h"

// Other views of what a pile tells of its members. Each subscription sets up its own state.
template <class T>
using MembershipStream = Observable<ObservableListMembership<T>>;

// The members in the order of their indices: at once, then after every change.
template <class T>
Observable<std::vector<T>> ObserveAsArray(const MembershipStream<T>& memberships);
template <class T>
Observable<std::vector<T>> ObserveAsArray(const ObservablePile<T>& pile)
{
    return ObserveAsArray(pile.ObserveMembership());
}

// How many members there are: at once, then after every change.
template <class T>
Observable<int> ObserveCount(const MembershipStream<T>& memberships);

// Several piles as if they were one: the members of each later pile stand behind those of the earlier ones.
template <class T>
MembershipStream<T> StackPiles(const std::vector<MembershipStream<T>>& piles);
template <class T, class... Others>
MembershipStream<T> StackPiles(const ObservablePile<T>& first, const Others&... others)
{
    return StackPiles(std::vector<MembershipStream<T>>{first.ObserveMembership(), others.ObserveMembership()...});
}
// The same for a pile of piles. After each change of which there are, all members are announced anew.
template <class T>
MembershipStream<T> StackPiles(const MembershipStream<MembershipStream<T>>& piles)
{
    return ObserveAsArray(piles)
        .Map([](const std::vector<MembershipStream<T>>& present) { return StackPiles(present); })
        .FollowLatest();
}

// ---------------------------------------------------------------- how it works

// The members in the order of their indices, once all present ones are known, and after every change.
template <class T>
Observable<std::vector<T>> FollowMembers(const MembershipStream<T>& memberships, bool alsoMoves)
{
    struct Member {
        T Value;
        int Index = 0;
    };
    struct Following {
        std::vector<std::shared_ptr<Member>> Members;
        int Open = 1; // the stream of memberships, and each membership
        bool IsSetUp = false;
    };
    return MakeObservable<std::vector<T>>([memberships, alsoMoves](const Ref<Subscriber<std::vector<T>>>& out) {
        const auto following = std::make_shared<Following>();
        const auto tell = [out, following] {
            if (!following->IsSetUp)
                return;
            auto sorted = following->Members;
            std::sort(sorted.begin(), sorted.end(), [](const auto& a, const auto& b) { return a->Index < b->Index; });
            std::vector<T> values;
            for (const auto& member : sorted)
                values.push_back(member->Value);
            out->Next(values);
        };
        const auto end = [out, following](std::exception_ptr error) {
            if (--following->Open == 0 || error)
                out->End(error);
        };
        const auto begin = [out, following, tell, end, alsoMoves](const ObservableListMembership<T>& membership) {
            const auto member = std::make_shared<Member>(Member{membership.ListMember});
            following->Members.push_back(member);
            ++following->Open;
            const auto move = [member, tell](int index) {
                member->Index = index;
                tell();
            };
            if (alsoMoves)
                out->AddFeed(membership.Index.DropRepeats().Subscribe(move));
            else
                tell();
            out->AddFeed(membership.CancellationToken.OnCancel([member, following, tell, end] {
                std::erase(following->Members, member);
                tell();
                end({});
            }));
        };
        out->AddFeed(memberships.Subscribe(begin, end));
        following->IsSetUp = true;
        tell();
    });
}

template <class T>
Observable<std::vector<T>> ObserveAsArray(const MembershipStream<T>& memberships)
{
    return FollowMembers(memberships, true);
}

template <class T>
Observable<int> ObserveCount(const MembershipStream<T>& memberships)
{
    return FollowMembers(memberships, false).Map([](const auto& members) { return static_cast<int>(members.size()); });
}

template <class T>
MembershipStream<T> StackPiles(const std::vector<MembershipStream<T>>& piles)
{
    const auto sum = [](int a, int b) { return a + b; };
    std::vector<MembershipStream<T>> stacked;
    Observable<int> offset = MakeObservable<int>([](const Ref<Subscriber<int>>& out) { out->Next(0); });
    for (const MembershipStream<T>& pile : piles) {
        stacked.push_back(pile.Map([offset, sum](const ObservableListMembership<T>& membership) {
            return ObservableListMembership<T>{membership.ListMember, CombineLatest(sum, offset, membership.Index),
                                               membership.CancellationToken};
        }));
        offset = CombineLatest(sum, offset, ObserveCount(pile));
    }
    return Merge(stacked);
}
