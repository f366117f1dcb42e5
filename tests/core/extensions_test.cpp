/*
 * Checks that array growth ignores negative amounts and that disposal skips null pointers and
 * types without a Dispose method.
 */
#include "core/extensions.h"

#include <gtest/gtest.h>

namespace {

TEST(Extensions, AnArrayNeverShrinks) {
    EXPECT_EQ(CommonExt::ArrayExpand<int>({1, 2}, 2), (std::vector{1, 2, 0, 0}));
    EXPECT_EQ(CommonExt::ArrayExpand<int>({1, 2}, -1), (std::vector{1, 2}));
}

TEST(Extensions, OnlyWhatIsThereAndDisposableIsDisposed) {
    struct {
        int times = 0;
        void Dispose() { ++times; }
    } object;
    auto* reference = DisposeExt::TryDispose(&object);
    // The first call returned null, so passing its result on must not dispose the object again.
    EXPECT_FALSE(DisposeExt::TryDispose(reference));
    EXPECT_FALSE(DisposeExt::TryDispose(&object.times));
    EXPECT_EQ(object.times, 1);
}

}  // namespace
