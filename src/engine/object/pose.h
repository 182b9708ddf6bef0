// Places and turns in the world. TODO only turns about the vertical count, and scales don't.
#pragma once
#include "engine/object/scene_object.h"

float WrapAngle(float degrees); // -180 to 180
Vec3 Turned(Vec3 v, float yaw); // clockwise seen from above
Vec3 WorldPosition(Ptr<SceneObject> o);
float WorldYaw(Ptr<SceneObject> o);
void SetWorldPose(Ptr<SceneObject> o, Vec3 position, float yaw);
