// Parts of the UI that depend on the town behind the screens.
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/ui/ui_root.h"
#include "town_map_test.h"
#include "ui/framework/layout/widget_holder.h"
#include "ui/framework/overlays/screen_effect_widget.h"
#include "world/camera/camera_controller.h"
#include "world/environment/environment_controller.h"

namespace {
using OverTownTest = TownMapTest;

// The seed lies in the middle of the screen at 640,360, where the press picks it up. Holding it at
// x = 1100 for half a second leaves the camera still, but x = 1270 moves it to the right.
TEST_F(OverTownTest, AnItemHeldAtTheEdgeMovesTheCamera) {
    auto root = WidgetManager::Instance().GetUIRoot()->object;
    Instantiate(ParseTemplate("Seed @Element size=80,80 @TDragDropItem cameraMoveAtEdge"), root);
    Run(1);
    Vec3 before = scene.CameraController->GetLookAtPos();
    Input->Press({640, 360});
    // The press gets a frame of its own before the pointer moves, so the two are not handled as
    // one event.
    RunFrames(1);
    Input->Move({1100, 360});
    Run(0.5f);
    EXPECT_EQ(scene.CameraController->GetLookAtPos(), before);
    Input->Move({1270, 360});
    Run(0.5f);
    EXPECT_GT(Dot(scene.CameraController->GetLookAtPos() - before, scene.MainCamera()->object->Right()), 1);
}

TEST_F(OverTownTest, TheWeathersTintIsDrawnOnlyIfThereIsOne) {
    auto layer = WidgetManager::Instance().Show<ScreenEffectWidget>()->object->GetInChildren<Element>();
    // The visible tint comes first, so the second round proves that the layer is switched off
    // again. It still takes over the colour with alpha 0.
    for (float alpha : {0.3f, 0.f}) {
        EnvironmentSetting setting = scene.EnvironmentController->CurrentSetting();
        setting.screenEffectColor = {0, 0, 1, alpha};
        scene.EnvironmentController->UpdateEnvironment(setting, /*skipWeatherFX=*/true);
        RunFrames(1);
        EXPECT_EQ(layer->color, setting.screenEffectColor);
        EXPECT_EQ(layer->Enabled(), alpha > 0);
    }
}

// Asking for a cue that is already there returns the same one, while the other kind of quest cue
// destroys it, which turns the old pointer false. Disabling the holder hides its cues without
// destroying them, so the question comes back when the holder is enabled.
TEST_F(OverTownTest, AThingHasOneMarkOfEachKindAndHidesThemWhileDisabled) {
    auto holder = SceneObject::Create("Maker")->Add<WidgetHolder>();
    auto exclamation = holder->SpawnQuestCue(/*isQuestion=*/false);
    auto action = holder->SpawnActionCue();
    EXPECT_EQ(holder->SpawnQuestCue(/*isQuestion=*/false), exclamation);
    auto question = holder->SpawnQuestCue(/*isQuestion=*/true);
    EXPECT_FALSE(exclamation);
    holder->SetEnabled(false);
    EXPECT_FALSE(question->Active());
    holder->SetEnabled(true);
    EXPECT_TRUE(question->Active());
    holder->Despawn(UI3D::ActionCue);
    EXPECT_FALSE(action);
    EXPECT_FALSE(holder->Show("MailBox Widget"));
}
}
