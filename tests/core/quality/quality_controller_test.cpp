/*
 * Checks that choosing a quality level only records it and that the next frame applies it to the
 * current setting and the screen. The controller comes from its template and is driven by running
 * frames.
 */
#include "core/quality/quality_controller.h"
#include "engine/object/template.h"
#include "engine/render/screen.h"
#include "game_test.h"

struct QualityControllerTest : GameTest {};

TEST_F(QualityControllerTest, AChosenLevelAppliesFromTheNextFrame) {
    auto controller = Instantiate(LoadTemplate("Quality Controller"))->Get<QualityController>();
    using enum GameConfig::QualityLevel;
    // Starting up in the first frame must not overwrite a level chosen before it.
    controller->ApplyPreset(Low); // before it starts
    RunFrames(1);
    EXPECT_FALSE(controller->currentSetting.enableFog);
    controller->ApplyPreset("ultrahigh");
    // This names no level, so the pending "ultrahigh" stays and is applied in the next frame.
    controller->ApplyPreset("none");
    EXPECT_EQ(controller->currentSetting.qualityLevel, Low);
    RunFrames(1);
    EXPECT_EQ(controller->currentSetting.qualityLevel, UltraHigh);
    EXPECT_TRUE(controller->currentSetting.enableFog);
    controller->ApplyPreset(Normal);
    RunFrames(1);
    EXPECT_EQ(Screen->quality, 1);
    EXPECT_EQ(Screen->shaderDetail, controller->currentSetting.shaderMaximumLOD);
    DestroyNow(controller->object);
    EXPECT_EQ(Screen->quality, ScreenState::BestQuality) << "scenes without a controller are drawn well";
}
