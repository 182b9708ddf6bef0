/*
 * Feeds wheel, key and drag input to the launched game at 30, 60 and 144 frames a second and
 * checks that the view responds equally. Each pass puts the camera back to one pose, applies the
 * three inputs in turn and collects their effects in one Vec3, whose wheel and drag parts are
 * compared with those of the first pass.
 */
#include "engine/render/camera.h"
#include "full_game_test.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

using CameraInputTest = FullGameTest;

TEST_F(CameraInputTest, WheelArrowsAndMouseMoveTheViewEquallyAtAnyFrameRate) {
    Launch();
    ASSERT_TRUE(ReachesTown());
    Play(5);
    auto controller = GameManager->Scene->CameraController;
    auto camera = GameManager->Scene->MainCamera()->object;
    const Vec3 meadow{-25, 0, 25};
    const Vec2 middle{640, 360};
    auto distance = [&] { return Length(camera->WorldPosition() - controller->GetLookAtPos()); };

    std::vector<Vec3> moves; // how much nearer, how far turned, how far dragged
    for (int rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        // Half a second is 15, 30 or 72 frames, so the passes simulate equal time.
        auto halfSeconds = [&](int count) { RunFrames(count * rate / 2, 1.f / float(rate)); };
        controller->SetLookAtGround(meadow);
        controller->SetZoomRate(1.5f);
        controller->SetYaw(150);
        controller->FlushCamera();
        Input->Move(middle);
        halfSeconds(1);
        Vec3& move = moves.emplace_back();

        float before = distance();
        Input->TurnWheel(2);
        halfSeconds(1); // the camera is still moving
        move.x = before - distance();

        Input->PressKey(Key::Right);
        halfSeconds(1);
        Input->ReleaseKey(Key::Right);
        halfSeconds(4);
        move.y = std::abs(camera->WorldAngles().y - 150);

        Input->Press(middle);
        // The last frame is included, so the finger ends 300 pixels to the right at each rate: 600
        // * 15 / 30 = 600 * 72 / 144.
        for (int frame = 0; frame <= rate / 2; ++frame) {
            Input->Move(middle + Vec2{600.f * float(frame) / float(rate), 0});
            RunFrames(1, 1.f / float(rate));
        }
        Input->Release();
        halfSeconds(4);
        move.z = Length(controller->GetLookAtPos() - meadow);

        EXPECT_GT(move.x, 1);
        EXPECT_NEAR(move.y, 60, 2);
        EXPECT_NEAR(std::abs(FindInScene("ViewButton")->Find("Compass/Icon")->Angles().z), 65, 2);
        EXPECT_GT(move.z, 3);
        EXPECT_NEAR(move.x / moves[0].x, 1, 0.05f);
        EXPECT_NEAR(move.z / moves[0].z, 1, 0.1f);
    }
}
