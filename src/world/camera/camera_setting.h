#pragma once
#include "engine/object/enum_type.h"
#include "world/camera/camera_options.h"

class SettingsLine;

// The ways of looking at the world. Each has the preset of its name, in assets/presets/Camera.txt.
NAMED_ENUM(E_CAMERA_STATE, None, SceneChange, OutdoorInit, Outdoor, OutdoorEnter, IndoorInit, Indoor, TownArrive,
    BirdsEye, Talk, TargetFocus, MyCostume, MannequinCostume, TryOn, AvatarMaker, BeautyShop, Emotion, KickAnimal,
    PlayerWork, LemurGame)

// How the camera circles the point that it looks at. What a preset leaves disabled stays as it is; for the yaw and the
// zoom rate that means: as the player has last chosen on this side of the doors.
struct CameraSetting {
    std::string state;        // its name
    std::string overrideFrom; // the preset whose options fill those that are disabled here

    CameraOptionMinMax fovRange;                   // the field of view is the zoom rate times min, at most max
    CameraOptionMinMax distanceRange, heightRange; // at the zoom rates 1 and 2
    CameraOptionFloat lookUp;                      // it looks so far above the point
    CameraOptionMinMax yawRange;                   // no limit when min is max
    CameraOptionFloat yaw;
    CameraOptionVector2 viewportOffset; // where the point is on the screen, from -1 to 1: x to the right, y downwards
    CameraOptionFloat speed;            // of following and zooming
    CameraOptionMinMax zoomRange;       // disabled: 1 to 2
    CameraOptionFloat zoomRate;
    CameraOptionMinMax rangeX, rangeY; // within which the point stays, along x and z
    bool zoomEnabled = false;
    bool rotateDisable = false; // is not taken from presets

    bool lookAtPlayer = false;
    CameraOptionTransform lookAtTransform;
    CameraOptionVector2 lookAtPos;

    bool flush = false; // applied at once, not blended
    bool turnOffCamera = false;
    bool defaultZoomRate = false, defaultYaw = false; // its value counts as the player's choice from now on

    void InheritFrom(const CameraSetting& base); // the options only, and not what it looks at
    void Read(SettingsLine& line);
};
