/*
 * Takes a LensManager through the life of two lenses: creating, combining their values, finishing
 * and the notices about it. The subscriber and the finish callbacks write to one list, so their
 * order can be checked.
 */
#include "spare/reactive/LensUtilities.h"
#include "spare/reactive/MutableLens.h"

#include <cmath>
#include <gtest/gtest.h>

TEST(LensManager, KnowsWhatStands)
{
    using Lines = std::vector<std::string>;
    Lines heard;
    const auto take = [&heard] { return std::exchange(heard, {}); };
    // The callback gives new lenses the value 2. With the second set to 5, the sum is 7, the
    // product 10 and the maximum 5; without lenses the maximum is NaN.
    LensManager<MutableLens<float>> manager([](MutableLens<float>& lens) { lens.SetData(2); });
    EXPECT_TRUE(std::isnan(MaxLensValue(manager)));
    EXPECT_TRUE(LensesResolved(manager).HasEnded());
    manager.LensChanged().Subscribe([&heard] { heard.push_back("changed"); });
    EXPECT_EQ(take(), (Lines{"changed"}));

    // While the batch is open, changes are not announced. Disposing it gives a single notice for
    // what happened meanwhile, and a second Dispose adds none.
    const Disposable batch = manager.BatchUpdates();
    Ref<MutableLens<float>> first = manager.CreateLens();
    const Ref<MutableLens<float>> second = manager.CreateLens();
    second->SetData(5);
    EXPECT_EQ(SumLensValues(manager), 7);
    EXPECT_EQ(SumLensValues(manager, [](const MutableLens<float>&) { return 1; }), 2);
    EXPECT_EQ(MultiplyLensValues(manager), 10);
    EXPECT_EQ(MaxLensValue(manager), 5);
    first->FinishDelegate = [&heard](MutableLens<float>& lens) {
        heard.push_back(std::to_string(static_cast<int>(lens.Data())));
    };
    first->Always([&] { heard.push_back(std::to_string(manager.Lenses().size())); });
    FlushLens(first);
    EXPECT_TRUE(IsNullOrFinished(first));
    // The 1 is the number of lenses seen by the Always callback, the 2 is the lens's value from
    // FinishDelegate, which runs after it.
    EXPECT_EQ(take(), (Lines{"1", "2"})) << "the list has lost it already";
    batch.Dispose();
    batch.Dispose();
    EXPECT_EQ(take(), (Lines{"changed"}));

    const Task<> resolved = LensesResolved(manager);
    EXPECT_FALSE(resolved.HasEnded());
    second->AsDisposable().Dispose();
    // The lens has already finished through its disposable, so this brings no second notice.
    second->Finish();
    EXPECT_TRUE(resolved.HasEnded());
    EXPECT_EQ(take(), (Lines{"changed"}));
}
