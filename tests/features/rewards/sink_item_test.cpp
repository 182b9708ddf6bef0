/*
 * Checks that a sinking item keeps its effect ID in progress while it moves and gives it up
 * however it ends: by finishing, by being destroyed or by an error.
 */
#include "features/rewards/asset_changeset_manager.h"
#include "features/rewards/sink_item.h"
#include "screen_test.h"

namespace {
class SinkItemTest : public ScreenTest {};
}

TEST_F(SinkItemTest, ReleasesItsChangesWhenItHasSunkOrIsInterrupted) {
    for (bool isCutShort : {false, true}) {
        int finalized = 0;
        auto item = WidgetManager::Instance().Spawn(SinkItem::Id)->Get<SinkItem>();
        item->value = "3";
        int64_t fxID = item->fxID = AssetChangesetManager::Instance().AssignFX();
        item->SetFinalizeHandler([&] { ++finalized; });
        // Stops in the middle of the animation, when the label has already moved down but the
        // changes must still be held back.
        Run(0.7f);
        EXPECT_EQ(TextOf(item->Find("Child/Label")), "-3");
        EXPECT_LT(item->Find("Child")->position.y, 0);
        EXPECT_TRUE(AssetChangesetManager::Instance().IsInProgress(fxID));
        if (isCutShort) DestroyNow(item->object);
        Run(1);
        EXPECT_FALSE(item);
        EXPECT_FALSE(AssetChangesetManager::Instance().IsInProgress(fxID));
        // An interruption releases the ID but doesn't count as finishing, so the handler stays
        // silent.
        EXPECT_EQ(finalized, isCutShort ? 0 : 1);
    }
    auto faulty = WidgetManager::Instance().Spawn(SinkItem::Id)->Get<SinkItem>();
    // A curve of this name makes the animation fail. The item must still disappear and release its
    // ID, and the error must be reported.
    faulty->scaleCurve = "none";
    int64_t fxID = faulty->fxID = AssetChangesetManager::Instance().AssignFX();
    Run(1);
    EXPECT_FALSE(faulty || AssetChangesetManager::Instance().IsInProgress(fxID));
    EXPECT_FALSE(TakeErrors().empty());
}
