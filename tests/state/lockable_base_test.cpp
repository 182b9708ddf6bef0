/*
 * Checks that a lock is taken once, and that its listener hears each real change but no refused
 * TryLock or Unlock.
 */
#include "game_test.h"
#include "state/lockable_base.h"

using LockableBaseTest = GameTest;

TEST_F(LockableBaseTest, AModelCanBeLockedOnceAndReportsEachChange) {
    LockableBase model;
    int told = 0;
    auto listener = model.Lock.Changes().Subscribe(nullptr, [&](bool) { ++told; });
    EXPECT_FALSE(model.Unlock());
    EXPECT_TRUE(model.TryLock());
    EXPECT_FALSE(model.TryLock());
    EXPECT_TRUE(model.IsLocked());
    EXPECT_EQ(told, 1);
    EXPECT_TRUE(model.Unlock());
    EXPECT_EQ(told, 2);
    listener->Dispose();
}
