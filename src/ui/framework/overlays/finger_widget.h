#pragma once
#include "engine/object/component.h"

// The finger of the tutorials. It glides to its target, a widget or a thing of the town, and a script makes it press and
// drag. With `dragMode` it shows a drag on its target by itself a few times, and then closes its screen.
class FingerWidget final : public Component {
public:
    static constexpr char Id[] = "Finger Widget";

    Ptr<SceneObject> target;
    Ptr<SceneObject> oldTarget;  // cleared when the finger arrives: set it, and wait for that
    Ptr<SceneObject> selfTarget; // that Show and Hide switch; none: its own object

    bool dragMode = false;
    float height = 0, side = 0;                     // above a thing of the town, and to its right
    Vec3 StartDist{50, 50, 0}, DestDist{100, 0, 0}; // from where it comes, and where it drags to
    float MoveDelta = 150;                          // units a second
    float PressSec = 1, DelaySec = 1;
    int LoopCount = 3;

    void press();
    void drag() { press(); }
    void release();
    Ptr<SceneObject> SetDragIcon(Ptr<SceneObject> item); // hangs a copy of it, which can't be touched, under the finger
    Vec3 GetFingerPos() const { return finger->WorldPosition(); }
    void Show() { selfTarget->SetActive(true); }
    void Hide() { selfTarget->SetActive(false); }
    void UpdatePosition(); // puts all of it over the target
    void moveToTarget();   // one frame's way
    Routine PlayDragAnim();

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    bool AimsAtWidget() const;
    Vec3 AimInTown() const;
    Routine MoveFinger(Vec3 to);

    Ptr<Running> demonstration; // of a drag
    Child<SceneObject> drawn{"Child"}, finger{"Child/Finger"}, startMark{"Child/Sprite"};
    Child<SceneObject> normal{"Child/Finger/Normal"}, pressed{"Child/Finger/Press"}, dragging{"Child/Finger/Drag"};
};
