// Numbers that change over time, stepped by the scene after the routines. A tween ends with its object.
//   Tween::Value(object, 0, 1, 0.3f, EaseOutCubic, [SELF](float v) { panel->alpha = v; }, [SELF] { OnExpanded(); });
#pragma once
#include "engine/object/scene_object.h"

using Ease = Fn<float(float)>; // from and to 0..1; none: linear
float EaseInCubic(float t);
float EaseOutCubic(float t);
float EaseOutExpo(float t);

struct Tween { // every operation gives the tween's id, never 0
    static int Value(
        Ptr<SceneObject> on, float from, float to, float sec, Ease ease, Action<float> step, Action<> done = nullptr);
    static int Scale(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease, Action<> done = nullptr);
    static void Cancel(int id); // without `done`, as the next one
    static void CancelAll();
    static void Run(float dt); // the scene's frame
};
