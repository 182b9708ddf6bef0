#pragma once
#include "engine/object/enum_type.h"
#include "world/camera/camera_options.h"

class SettingsLine;

// The states of the town's camera. Each has a preset of the same name in assets/presets/Camera.txt.
NAMED_ENUM(E_CAMERA_STATE, None, SceneChange, OutdoorInit, Outdoor, OutdoorEnter, IndoorInit, Indoor, TownArrive,
    BirdsEye, Talk, TargetFocus, MyCostume, MannequinCostume, TryOn, AvatarMaker, BeautyShop, Emotion, KickAnimal,
    PlayerWork, LemurGame)

// How the camera circles the point that it looks at. Most options that a preset leaves disabled keep their current
// value. But yaw and zoom rate return to the player's last choice, which is remembered separately for indoors and
// outdoors.
struct CameraSetting {
    std::string state;        // the preset's name
    std::string overrideFrom; // the preset that provides the options disabled here

    CameraOptionMinMax fovRange;                   // the field of view is min times the zoom rate, but at most max
    CameraOptionMinMax distanceRange, heightRange; // min applies at zoom rate 1, max at zoom rate 2
    CameraOptionFloat lookUp;                      // raises the point that the camera looks at
    CameraOptionMinMax yawRange;                   // no limit if min equals max
    CameraOptionFloat yaw;
    CameraOptionVector2 viewportOffset; // where the point is on the screen, from -1 to 1: x to the right, y downwards
    CameraOptionFloat speed;            // for following and zooming
    CameraOptionMinMax zoomRange;       // disabled: 1 to 2
    CameraOptionFloat zoomRate;
    CameraOptionMinMax rangeX, rangeY; // limits of the point that the camera looks at, along x and z
    bool zoomEnabled = false;
    bool rotateDisable = false; // not read from presets

    bool lookAtPlayer = false;
    CameraOptionTransform lookAtTransform;
    CameraOptionVector2 lookAtPos;

    bool flush = false; // applied immediately, not blended
    bool turnOffCamera = false;
    bool defaultZoomRate = false, defaultYaw = false; // the preset's value becomes the player's choice

    void InheritFrom(const CameraSetting& base); // copies the options that aren't enabled here, except the target
    void Read(SettingsLine& line);
};
