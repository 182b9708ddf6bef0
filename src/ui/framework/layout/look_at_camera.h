#pragma once
#include "engine/animation/sight_watch.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

// Makes its object always face the camera. It can also rotate the object around an axis.
class LookAtCamera : public Component {
public:
    NESTED_ENUM(AXIS_TYPE, AXIS_FORWARD, AXIS_BACK, AXIS_RIGHT, AXIS_LEFT, AXIS_UP, AXIS_DOWN)
    NESTED_ENUM(ROTATION, NONE, RND, ROTATE)
    NESTED_ENUM(AXIS, X, Y, Z)

    bool cameraLookAt = false;                     // faces the camera itself; false: parallel to the screen
    bool fixedObjectUp = false;                    // keeps its own up direction, not the camera's
    bool fixedStand = false;                       // stays upright
    AXIS_TYPE frontAxis = AXIS_TYPE::AXIS_FORWARD; // the side that faces the camera
    ROTATION rotationMode = ROTATION::NONE;        // RND: by a random angle, chosen whenever the component is enabled
    AXIS rotationAxis = AXIS::Z;
    float rotationValue = 180; // degrees per second
    Ptr<SceneObject> target;   // null: the main camera

    void OnEnable() override;
    void Update() override;
    void OnBecameVisible() override { FaceCamera(); } // turns the object before it is drawn

private:
    void FaceCamera();
    SightWatch sight;
    float m_fRndValue = 0, m_fTotalRotationValue = 0;
};
