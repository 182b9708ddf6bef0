/*
 * Asks to use up different numbers of an owned seed and records which callback runs, to show when
 * a confirmation popup comes in between.
 */
#include "features/fields/crop_seed_confirm_widget.h"
#include "protocol/factory.h"
#include "screen_test.h"
#include "ui/framework/samples/sample_things.h"

class CropSeedConfirmTest : public ScreenTest {};

TEST_F(CropSeedConfirmTest, AsksForConfirmationOnlyForTheLastSeeds) {
    using namespace SampleThings;
    SetOwnedCount(GoodsOf(Wheat, 3));
    Texts answers;
    auto useUp = [&](int count) {
        auto wheat = New<Orvo::MaterialItem>();
        wheat->ItemRef = Wheat;
        wheat->Count = int16_t(count);
        auto popup = WidgetManager::Instance().CropSeedConfirm(
            {wheat}, [&] { answers.push_back("yes"); }, [&] { answers.push_back("no"); });
        RunFrames(10, 0.1f);
        return popup ? popup->Get<CropSeedConfirmWidget>() : nullptr;
    };
    // Using two of the three leaves one over, so no popup appears and the first "yes" is recorded
    // at once.
    EXPECT_FALSE(useUp(2));
    useUp(3)->OnNavigateBack();
    RunFrames(10, 0.1f);
    useUp(3)->OnClickYes();
    useUp(5)->OnNavigateBack(); // the player has only three, and would have to buy the others
    EXPECT_EQ(answers, (Texts{"yes", "no", "yes", "no"}));
}
