// Tweens change values over time. The scene updates them after the routines. A tween continues while its object is
// inactive, and ends when the object is destroyed. It starts from the value that it finds after its delay.
//   Tween::Alpha(object, 0, 0.3f, TweenType::easeOutCubic, [SELF] { OnFaded(); }).Delay(0.2f);
//   bounceID = Tween::MoveY(arrow, 12, 0.6f, TweenType::easeOutQuad).PingPong();          Tween::Cancel(bounceID);
#pragma once
#include "engine/object/scene_object.h"
#include "engine/render/color.h"
#include "engine/tween/tween_curve.h"

namespace Tween {
class Started { // the ID of a tween, and options for how it runs
public:
    explicit Started(int id) : id_(id) {}
    operator int() const { return id_; }
    Started Delay(float sec);
    Started Loop(int times = -1);     // -1: until it is cancelled
    Started PingPong(int times = -1); // plays forwards, then backwards
    Started RealTime();               // independent of Time::scale
    Started OnStart(Action<> f);      // called after the delay
private:
    int id_; // never 0
};

Started Value(
    Ptr<SceneObject> on, float from, float to, float sec, Ease ease, Action<float> step, Action<> done = nullptr);
Started Scale(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease = {}, Action<> done = nullptr);
Started Move(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease = {}, Action<> done = nullptr); // to: local position
Started MoveX(Ptr<SceneObject> on, float to, float sec, Ease ease = {}, Action<> done = nullptr);
Started MoveY(Ptr<SceneObject> on, float to, float sec, Ease ease = {}, Action<> done = nullptr);
Started Rotate(Ptr<SceneObject> on, Vec3 axis, float degrees, float sec, Ease ease = {},
    Action<> done = nullptr); // relative to its current rotation
Started Alpha(
    Ptr<SceneObject> on, float to, float sec, Ease ease = {}, Action<> done = nullptr); // of its panel or widget
Started Tint(Ptr<SceneObject> on, Color to, float sec, Ease ease = {}, Action<> done = nullptr); // of its widget
Started Size(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease = {}, Action<> done = nullptr);
// Moves along Bézier curves of four points each: start, two control points, end.
Started Along(Ptr<SceneObject> on, std::vector<Vec3> points, float sec, Ease ease = {}, Action<> done = nullptr);
Started After(Ptr<SceneObject> on, float sec, Action<> done);

void Cancel(int id, bool completes = false); // completes: `done` is still called
void CancelAll(Ptr<SceneObject> on, bool completes = false);
void CancelAll(); // all tweens of the game
bool IsRunning(int id);
bool IsTweening(Ptr<SceneObject> on);
void Run(); // called by the scene in every frame
}
