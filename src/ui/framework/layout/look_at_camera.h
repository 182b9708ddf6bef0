#pragma once
#include "engine/animation/sight_watch.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// A card that always faces the camera, and may roll or lean on the way.
class LookAtCamera : public Component {
public:
    NESTED_ENUM(AXIS_TYPE, AXIS_FORWARD, AXIS_BACK, AXIS_RIGHT, AXIS_LEFT, AXIS_UP, AXIS_DOWN)
    NESTED_ENUM(ROTATION, NONE, RND, ROTATE)
    NESTED_ENUM(AXIS, X, Y, Z)

    bool cameraLookAt = false;                     // aims at the camera, not at the plane in which it stands
    bool fixedObjectUp = false;                    // keeps its own way up, not the camera's
    bool fixedStand = false;                       // stays upright
    AXIS_TYPE frontAxis = AXIS_TYPE::AXIS_FORWARD; // the side that faces the camera
    ROTATION rotationMode = ROTATION::NONE;        // RND: by an angle that changes whenever it goes on
    AXIS rotationAxis = AXIS::Z;
    float rotationValue = 180; // degrees a second
    Ptr<SceneObject> target;   // none: the main camera

    void OnEnable() override;
    void Update() override;
    void OnBecameVisible() override { FaceCamera(); } // before it is drawn

private:
    void FaceCamera();
    SightWatch sight;
    float m_fRndValue = 0, m_fTotalRotationValue = 0;
};
