// Tweens change values over time. The scene updates them after the routines. A tween continues while its object is
// inactive, and ends when the object is destroyed. It starts from the value that it finds after its delay.
//   Tween::Alpha(object, 0, 0.3f, TweenType::easeOutCubic, [SELF] { OnFaded(); }).Delay(0.2f);
//   bounceID = Tween::MoveY(arrow, 12, 0.6f, TweenType::easeOutQuad).PingPong();          Tween::Cancel(bounceID);
#pragma once
#include "engine/object/scene_object.h"
#include "engine/render/color.h"
#include "engine/tween/tween_curve.h"

namespace Tween {
class Handle { // the ID of a tween, and options for how it runs
public:
    explicit Handle(int id) : id_(id) {}
    operator int() const { return id_; }
    Handle Delay(float sec);
    Handle Loop(int times = -1);     // -1: until it is cancelled
    Handle PingPong(int times = -1); // plays forwards, then backwards
    Handle RealTime();               // independent of Time::scale
    Handle OnStart(Action<> f);      // called after the delay
private:
    int id_; // never 0
};

Handle Value(
    Ptr<SceneObject> on, float from, float to, float sec, Ease ease, Action<float> step, Action<> done = nullptr);
Handle Scale(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease = {}, Action<> done = nullptr);
Handle Move(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease = {}, Action<> done = nullptr); // to: local position
Handle MoveX(Ptr<SceneObject> on, float to, float sec, Ease ease = {}, Action<> done = nullptr);
Handle MoveY(Ptr<SceneObject> on, float to, float sec, Ease ease = {}, Action<> done = nullptr);
// Rotates the object relative to its current rotation.
Handle Rotate(Ptr<SceneObject> on, Vec3 axis, float degrees, float sec, Ease ease = {}, Action<> done = nullptr);
Handle Alpha(Ptr<SceneObject> on, float to, float sec, Ease ease = {}, Action<> done = nullptr); // of a panel or widget
Handle Tint(Ptr<SceneObject> on, Color to, float sec, Ease ease = {}, Action<> done = nullptr);  // of a widget
Handle Size(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease = {}, Action<> done = nullptr);
// Moves along cubic Bézier curves, each with four points: start, two control points, end.
Handle MoveAlong(Ptr<SceneObject> on, std::vector<Vec3> points, float sec, Ease ease = {}, Action<> done = nullptr);
Handle After(Ptr<SceneObject> on, float sec, Action<> done);

void Cancel(int id, bool completes = false); // completes: `done` is still called
void CancelAll(Ptr<SceneObject> on, bool completes = false);
void CancelAll(); // all tweens of the game
bool IsRunning(int id);
bool IsTweening(Ptr<SceneObject> on);
void Run(); // called by the scene every frame
}
