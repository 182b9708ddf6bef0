// The states of the PlayerCamera. When a state is entered, it applies the preset of the same name. Some states then aim
// the camera.
//   GameManager->Scene->GetPlayerCamera()->ChangeState(New<CameraStatePlayerWork>(farm->WorldPosition()));
#pragma once
#include "foundation/states/state_base.h"
#include "world/camera/camera_setting.h"

class CameraController;

class CameraState : public StateBaseEx {
public:
    explicit CameraState(E_CAMERA_STATE id) : StateBaseEx(int(id)) {}
    void Enter() override;

    Vec3 GetPosOnPlane(float screenX, float screenY) const;   // the point at height 0 under that pixel
    virtual void OnTouchMove(Vec3 screenFrom, Vec3 screenTo); // drags the ground along with the finger
    void Flush();

protected:
    static CameraController& Controller();
};

template<E_CAMERA_STATE id> struct PlainCameraState : CameraState {
    PlainCameraState() : CameraState(id) {}
};
using CameraStateSceneChange = PlainCameraState<E_CAMERA_STATE::SceneChange>;
using CameraStateOutdoorInit = PlainCameraState<E_CAMERA_STATE::OutdoorInit>;
using CameraStateOutdoor = PlainCameraState<E_CAMERA_STATE::Outdoor>;
using CameraStateOutdoorEnter = PlainCameraState<E_CAMERA_STATE::OutdoorEnter>;
using CameraStateIndoor = PlainCameraState<E_CAMERA_STATE::Indoor>;
using CameraStateBirdsEye = PlainCameraState<E_CAMERA_STATE::BirdsEye>;
using CameraStateTargetFocus = PlainCameraState<E_CAMERA_STATE::TargetFocus>;
using CameraStateMyCostume = PlainCameraState<E_CAMERA_STATE::MyCostume>;
using CameraStateTryOn = PlainCameraState<E_CAMERA_STATE::TryOn>;
using CameraStateAvatarMaker = PlainCameraState<E_CAMERA_STATE::AvatarMaker>;
using CameraStateEmotion = PlainCameraState<E_CAMERA_STATE::Emotion>;
using CameraStateLemurGame = PlainCameraState<E_CAMERA_STATE::LemurGame>;

// Applies the preset together with the camera options of the current room.
class CameraStateIndoorInit final : public CameraState {
public:
    CameraStateIndoorInit() : CameraState(E_CAMERA_STATE::IndoorInit) {}
    void Enter() override;
};

// Flies from afar to the player, who is on the train.
class CameraStateTownArrive final : public CameraState {
public:
    CameraStateTownArrive() : CameraState(E_CAMERA_STATE::TownArrive) {}
    void Enter() override;
};

// Looks past the player at the character who is talking.
class CameraStateTalk final : public CameraState {
public:
    explicit CameraStateTalk(Ptr<SceneObject> talker) : CameraState(E_CAMERA_STATE::Talk), talker(talker) {}
    void Enter() override;

private:
    void UpdateCameraParams(Vec3 player, Vec3 other);
    Ptr<SceneObject> talker;
};

// Looks at `target`. When this state ends, the camera returns to its previous target.
class CameraStateMannequinCostume final : public CameraState {
public:
    explicit CameraStateMannequinCostume(Ptr<SceneObject> target)
        : CameraState(E_CAMERA_STATE::MannequinCostume), target(target) {}
    void Enter() override;
    void Leave() override;

private:
    Ptr<SceneObject> target, followedBefore;
    Vec3 seenBefore;
};

// When this state ends, the camera snaps back to the player.
class CameraStateBeautyShop final : public CameraState {
public:
    CameraStateBeautyShop() : CameraState(E_CAMERA_STATE::BeautyShop) {}
    void Leave() override;
};

class CameraStateKickAnimal final : public CameraState {
public:
    explicit CameraStateKickAnimal(Ptr<SceneObject> viewTarget) // null: the camera stays where it is
        : CameraState(E_CAMERA_STATE::KickAnimal), viewTarget(viewTarget) {}
    void Enter() override;

private:
    Ptr<SceneObject> viewTarget;
};

class CameraStatePlayerWork final : public CameraState {
public:
    explicit CameraStatePlayerWork(Vec3 position) : CameraState(E_CAMERA_STATE::PlayerWork), position(position) {}
    void Enter() override;

private:
    Vec3 position;
};
