#pragma once
#include "engine/object/component.h"

// A finger that shows how to drag. It moves to its target, a widget or an object in the town, and tutorials make it
// press and drag. If `dragMode` is set, it demonstrates a drag on its target a few times, then hides its widget.
class FingerWidget final : public Component {
public:
    static constexpr char Id[] = "Finger Widget";

    Ptr<SceneObject> target;
    Ptr<SceneObject> oldTarget;  // set it to `target` to see when the finger arrives: it then becomes null
    Ptr<SceneObject> selfTarget; // what Show and Hide activate and deactivate; null: this object

    bool dragMode = false;
    float height = 0, side = 0; // distance from an object in the town, upwards and along the x axis
    // In `dragMode`, relative to the target: where the finger comes from, and where it drags to.
    Vec3 StartDist{50, 50, 0}, DestDist{100, 0, 0};
    float MoveDelta = 150; // units per second
    float PressSec = 1, DelaySec = 1;
    int LoopCount = 3;

    void press();
    void drag() { press(); }
    void release();
    Ptr<SceneObject> SetDragIcon(Ptr<SceneObject> item); // shows a copy at the finger; the copy can't be touched
    Vec3 GetFingerPos() const { return finger->WorldPosition(); }
    void Show() { selfTarget->SetActive(true); }
    void Hide() { selfTarget->SetActive(false); }
    void UpdatePosition(); // moves the whole widget to the target
    void moveToTarget();   // moves the finger towards the target, by one frame's distance
    Routine PlayDragAnim();

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    bool AimsAtWidget() const;
    Vec3 TargetPointInTown() const;
    Routine MoveFinger(Vec3 to);

    Ptr<Running> demonstration; // the running PlayDragAnim
    Child<SceneObject> drawn{"Child"}, finger{"Child/Finger"}, startMark{"Child/Sprite"};
    Child<SceneObject> normal{"Child/Finger/Normal"}, pressed{"Child/Finger/Press"}, dragging{"Child/Finger/Drag"};
};
