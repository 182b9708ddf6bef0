/*
 * Opens a factory screen on a bakery with more recipes than its strip can show at once, then
 * clicks the two arrows and checks which recipes lie between them. The arrow that points past the
 * end just reached must be disabled.
 */
#include "features/factory/factory_recipe_strip.h"
#include "features/factory/factory_widget.h"
#include "protocol/factory.h"
#include "records.h"
#include "screen_test.h"
#include "state/production/factory_data.h"

namespace {
using RecipeStripTest = ScreenTest;
}

TEST_F(RecipeStripTest, ArrowsScrollThroughRecipesThatDoNotFit) {
    constexpr int32_t bakery = 1012, wheat = 20101, carrot = 20103, pumpkinPie = 20305;
    me->Level = 30;
    for (int32_t product = wheat; product <= carrot; ++product)
        AddRow<Blueprint::FactoryRecipe>(product, "'Factory':1012"); // in addition to the starter tables' six
    auto factory = DataManager::Instance().Factories[1] = New<FactoryData>();
    factory->Set(/*factoryID=*/1, bakery, /*townRefID=*/1);
    auto screen = WidgetManager::Instance().Show<FactoryWidget>([](auto shown) { shown->SetFactoryWidgetData(1); });
    RunFrames(30);

    auto strip = screen->object->GetInChildren<FactoryRecipeStrip>();
    auto left = strip->Find("Arrow/L"), right = strip->Find("Arrow/R");
    // A recipe counts as seen when its slot's position lies strictly between the two arrows, so a
    // slot scrolled underneath or beyond an arrow does not count.
    auto isSeen = [&](int32_t recipe) {
        float x = strip->SlotOf(recipe)->WorldPosition().x;
        return left->WorldPosition().x < x && x < right->WorldPosition().x;
    };
    EXPECT_TRUE(isSeen(wheat) && !isSeen(pumpkinPie));
    Click(right);
    RunFrames(30);
    EXPECT_TRUE(!isSeen(wheat) && isSeen(pumpkinPie));
    EXPECT_TRUE(left->Get<TButtonEnabler>()->enableButton && !right->Get<TButtonEnabler>()->enableButton);
    Click(left);
    RunFrames(30);
    EXPECT_TRUE(isSeen(wheat) && !isSeen(pumpkinPie));
}
