/*
 * Checks the town camera from the player's gesture to the resulting view. The fixture holds the
 * camera controller, the player's camera and the live setting; Take hands the camera to a chosen
 * state, and GiveBack returns it to normal play. Gestures change the live setting at once, whereas
 * the camera object usually follows over simulated time, so frames are run before a position or
 * heading is measured.
 */
#include "engine/assets/presets.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "engine/render/screen.h"
#include "platform/publisher/zentro_config.h"
#include "state/town/resident_data.h"
#include "town_map_test.h"
#include "ui/states/manager/ui_manager.h"
#include "world/camera/camera_controller.h"
#include "world/camera/camera_states.h"
#include "world/camera/player_camera.h"
#include "world/grid/grid_system.h"
#include "world/grid/indoor_grids.h"

namespace {
struct InChargeOfTheCamera : UIStateBase {
    explicit InChargeOfTheCamera(UIState id) : UIStateBase(id) {}
    bool HasCameraStateControl() const override { return true; }
};

struct TownCameraTest : TownMapTest {
    using enum E_CAMERA_STATE;
    Ptr<CameraController> controller = scene.CameraController;
    Ptr<PlayerCamera> player = scene.GetPlayerCamera();
    Ptr<Camera> camera = scene.MainCamera();
    // Declared after controller because members are initialised in this order and this reference
    // is taken through it.
    CameraSetting& live = controller->currentSetting;

    // The UI state comes first, so that one with camera control is in place when the camera state
    // changes.
    void Take(Ref<CameraState> state, UIState as = UIState::GUIView) {
        UIManager::Instance().ChangeState(New<InChargeOfTheCamera>(as));
        player->ChangeState(state);
    }
    void GiveBack() { UIManager::Instance().ChangeState(New<UIStateBase>(UIState::Normal)); }

    Vec2 OnScreen(Vec3 point) const {
        Vec3 pixel = camera->WorldToScreen(point);
        return {pixel.x, pixel.y};
    }
    float Heading() const { return camera->object->WorldAngles().y; }

    void GoIndoors(const std::string& room) {
        Instantiate(ParseTemplate(room), scene.InteriorGroup);
        GameManager->SetCurrentScene(0, 1, {IdentifierType::House, 1}, 1, {IdentifierType::HouseInterior, 1}, 1, 0);
    }
};
}

TEST_F(TownCameraTest, EveryStateHasAPresetWhichInheritsMissingValues) {
    for (int state = int(SceneChange); state <= int(LemurGame); ++state)
        EXPECT_TRUE(controller->GetCameraSetting(E_CAMERA_STATE(state))) << Name(E_CAMERA_STATE(state));

    // The presets form a ring, Talk to B to C and back to Talk, so the lookup has to end by
    // itself. Talk keeps its own speed 1, takes lookUp 2 from B, the nearer source, and yaw 3 from
    // C.
    controller->presets = ReadPresets<CameraSetting>(ParseSettings("Talk overrideFrom=B speed=1\n"
                                                                   "B overrideFrom=C speed=2 lookUp=2 lookAtPos=5,5\n"
                                                                   "C overrideFrom=Talk speed=3 lookUp=3 yaw=3 flush",
        "presets"));
    auto talk = controller->GetCameraSetting(Talk);
    EXPECT_EQ((Vec3{talk->speed.value, talk->lookUp.value, talk->yaw.value}), (Vec3{1, 2, 3}));
    // Neither the position set in B nor the flush flag set in C is inherited.
    EXPECT_FALSE(talk->lookAtPos.enable || talk->flush);
}

TEST_F(TownCameraTest, TheDraggedGroundStaysUnderTheFingerAndGlidesOnAtAnyFrameRate) {
    std::vector<Vec3> rests;
    for (int rate : {30, 60, 144}) {
        controller->SetLookAtGround({-25, 0, 25});
        controller->FlushCamera();
        const Vec3 grabbed{-25, 0, 25};
        // The finger moves 400 pixels a second, thus 200 in the half second at each of the rates.
        Vec2 finger = OnScreen(grabbed), perFrame = Vec2{400, 0} / float(rate);
        for (int frame = 0; frame < rate / 2; ++frame, finger += perFrame) {
            player->TouchMoveDelta({finger.x, finger.y}, {finger.x + perFrame.x, finger.y});
            RunFrames(1, 1.f / float(rate));
        }
        EXPECT_LT(Length(OnScreen(grabbed) - finger), 15) << rate;

        Vec3 letGo = controller->GetLookAtPos();
        // Ends the drag. The view has to glide on by more than one unit and come to rest within
        // two seconds.
        controller->UnboostSpeed();
        RunFrames(2 * rate, 1.f / float(rate));
        EXPECT_GT(Length(controller->GetLookAtPos() - letGo), 1) << rate;
        EXPECT_TRUE(controller->isIdle);
        rests.push_back(camera->object->WorldPosition());
    }
    EXPECT_LT(Length(rests[0] - rests[2]), 0.15f);
    EXPECT_LT(Length(rests[1] - rests[2]), 0.15f);
}

TEST_F(TownCameraTest, TheViewEndsAtTheClosedCrossingAndFollowsTheGroundsHeight) {
    // The point lies outside the permitted area, so the look-at position is held at x = 20, z =
    // -32.
    controller->SetLookAtGround({54, 0, -90});
    EXPECT_EQ(controller->GetLookAtPos(), (Vec3{20, 0, -32}));

    DataManager::Instance().Resident->Level = Veteran;
    controller->ApplyPreset(Outdoor);
    Run(1.1f);
    controller->SetLookAtGround({54, 0, 24});
    Run(3);
    EXPECT_LT(Length(controller->GetLookAtPos() - Vec3{54, 2, 24}), 0.01f) << "on the terrace";
    player->OnRotate(30);
    Run(1);
    auto ear = controller->audioListenerTransform;
    // The listener stands 0.8 above the point looked at: 2 + 0.8 = 2.8.
    EXPECT_LT(Length(ear->WorldPosition() - Vec3{54, 2.8f, 24}), 0.01f);
    EXPECT_GT(Dot(ear->Right(), camera->object->Right()), 0.999f) << "right in the picture is right for the ear";
}

TEST_F(TownCameraTest, ThePlayersZoomAndYawAreRestoredAfterACloseUpAndAfterARoom) {
    // Gestures build on the current values: the zoom becomes 1.5 * 1.2 = 1.8 and the heading 150 +
    // 30 = 180.
    player->OnZoom(1.2f);
    player->OnRotate(30);
    Run(2);
    const Vec3 chosen = camera->object->WorldPosition();
    EXPECT_NEAR(Heading(), 180, 0.1f);
    EXPECT_FLOAT_EQ(live.zoomRate.value, 1.8f);

    Take(New<CameraStateMyCostume>());
    Run(3);
    EXPECT_NEAR(OnScreen({0, 0.8f, 0}).x, 640 * 0.55f, 3) << "beside the screen's list";
    player->OnZoom(1.5f);
    // The close-up stops the zoom at 1.1, and this pinch must not alter the player's own 1.8.
    EXPECT_FLOAT_EQ(live.zoomRate.value, 1.1f);
    GiveBack();
    Run(3);
    EXPECT_LT(Length(camera->object->WorldPosition() - chosen), 0.05f);

    GoIndoors("Room  @TraitIndoorCamera yawRange=100,140 yaw=120 lookAtPos=1,1");
    Take(New<CameraStateIndoorInit>());
    EXPECT_NEAR(Heading(), 120, 0.1f) << "immediately";
    GiveBack();
    Run(2);
    EXPECT_EQ(player->GetCurrentState(), Indoor);
    // 120 + 40 exceeds the room's yawRange, so the yaw stops at 140.
    player->OnRotate(40);
    EXPECT_EQ(live.yaw.value, 140);

    GameManager->SetCurrentScene(0, 1, {}, 0, {}, 0, 0);
    Run(3);
    EXPECT_NEAR(Heading(), 180, 0.1f);
    player->OnRotate(40);
    EXPECT_NEAR(live.yaw.value, 220, 0.1f) << "the room's limits don't apply any more";
}

TEST_F(TownCameraTest, APinchOrTwistDuringATransitionCountsForTheNextView) {
    Run(2);
    Take(New<CameraStateMyCostume>(), UIState::Dialog);
    Run(0.2f);
    // Comes 0.2 seconds into the move to the close-up and must leave the town's zoom of 1.5 alone.
    player->OnZoom(0.8f);
    Run(1);
    GiveBack();
    Run(2);
    EXPECT_FLOAT_EQ(live.zoomRate.value, 1.5f) << "it was meant for the close-up";

    Take(New<CameraStateBirdsEye>());
    Run(2);
    GiveBack();
    Run(0.2f);
    // Here the town view is already the destination, so the pinch counts: 1.5 * 0.8 = 1.2.
    player->OnZoom(0.8f);
    Run(2);
    EXPECT_FLOAT_EQ(live.zoomRate.value, 1.2f);

    // The arrival is given up before a frame has run, and the twist still adds to the town's
    // heading: 150 + 30 = 180.
    Take(New<CameraStateTownArrive>());
    GiveBack();
    Run(0.2f);
    player->OnRotate(30);
    Run(2);
    EXPECT_NEAR(Heading(), 180, 0.1f);
}

TEST_F(TownCameraTest, TheViewDoesNotLeaveTheRoom) {
    GoIndoors("Room  @IndoorGrids cells=#####*3 offset=2,1  @IndoorEdges");
    auto floor = scene.FindInRoom<IndoorGrids>();
    GridSystem::Instance().LoadIndoor(floor->Data(), floor->offset, nullptr, {});
    Take(New<CameraStateIndoorInit>());
    controller->SetLookAtGround({9, 0, -9});
    EXPECT_EQ(controller->GetLookAtPos(), (Vec3{2, 0, -1}));
}

TEST_F(TownCameraTest, TwistsAreIgnoredDuringALargeTurnAndIfSwitchedOff) {
    ZentroConfig->CameraType = 1;
    player->OnRotate(10);
    EXPECT_EQ(live.yaw.value, 150);

    ZentroConfig->CameraType = 0;
    // 630 is stored as 270. The turn there from 150 has hardly begun after 0.01 seconds, so the
    // twist is ignored.
    controller->SetYaw(360 + 270);
    RunFrames(1, 0.01f);
    player->OnRotate(10);
    EXPECT_EQ(live.yaw.value, 270);
    EXPECT_FALSE(controller->isIdle);
}

TEST_F(TownCameraTest, QuickPinchesLeaveTheBirdsEyeViewAndSlowOnesDont) {
    Take(New<CameraStateBirdsEye>(), UIState::BirdsEyeView);
    for (int pinch = 0; pinch < 4; ++pinch) {
        // The gap of 3.1 seconds keeps these pinches from adding up.
        Run(3.1f);
        player->OnZoom(0.9f);
    }
    player->OnZoom(0.9f);
    player->OnZoom(0.9f);
    EXPECT_EQ(UIManager::Instance().GetCurrentState(), UIState::BirdsEyeView);
    // The third quick pinch after the last slow one ends the view; two were not enough.
    player->OnZoom(0.9f);
    EXPECT_NE(UIManager::Instance().GetCurrentState(), UIState::BirdsEyeView);
    Take(New<CameraStateBirdsEye>(), UIState::BirdsEyeView);
    player->OnZoom(0.9f);
    EXPECT_EQ(UIManager::Instance().GetCurrentState(), UIState::BirdsEyeView) << "it takes as many pinches again";
}

TEST_F(TownCameraTest, TheArrivalFliesInFromAfar) {
    Take(New<CameraStateTownArrive>());
    EXPECT_NEAR(camera->object->WorldPosition().y, 50, 0.01f);
    Run(0.5f);
    player->ApplyPresetAgain(); // as happens at the end of a cutscene
    // Applying the preset again must not make the flight jump to its end.
    EXPECT_GT(camera->object->WorldPosition().y, 15) << "it flies slowly";
    Run(4);
    EXPECT_NEAR(camera->object->WorldPosition().y, 10, 0.05f);
    EXPECT_NEAR(Heading(), 145, 0.1f);
}

TEST_F(TownCameraTest, ATalkChangesTheViewGraduallyAndARotatedScreenImmediately) {
    player->OnZoom(0.9f);
    Run(2);
    const float before = camera->fieldOfView;
    Take(New<CameraStateTalk>(nullptr));
    RunFrames(1, 0.03f);
    EXPECT_NEAR(camera->fieldOfView / before, 1, 0.02f);
    Run(2);
    const float settled = camera->fieldOfView;
    EXPECT_LT(settled, before);
    // The swap changes the aspect ratio, and the field of view has to follow within one frame
    // instead of being blended.
    std::swap(Screen->width, Screen->height);
    RunFrames(1, 0.03f);
    EXPECT_NEAR(camera->fieldOfView / settled, 1.5f, 0.01f);
    GiveBack();
    RunFrames(1, 0.03f);
    // Leaving the talk is gradual again, so after one frame the field of view is still near the
    // widened value.
    EXPECT_NEAR(camera->fieldOfView / settled, 1.5f, 0.06f);
}

TEST_F(TownCameraTest, ATouchStopsTheCameraExceptDuringATransition) {
    auto target = SceneObject::Create("Runner");
    target->position = {10, 0, 0};
    controller->SetLookAtTarget(target);
    live.viewportOffset = {.enable = true, .value = {0.3f, 0}};
    RunFrames(1, 0.05f);
    controller->StopCamera();
    Vec3 stopped = camera->object->WorldPosition();
    Run(1);
    EXPECT_LT(Length(camera->object->WorldPosition() - stopped), 0.01f);

    // No frame runs between this change and StopCamera, so the transition is still pending and the
    // target must remain the look-at point.
    Take(New<CameraStateKickAnimal>(target));
    controller->StopCamera();
    EXPECT_EQ(controller->GetLookAtPos(), target->position);
}
