#pragma once
#include "ui/states/placement/outdoor_place_state.h"

class OutdoorGridObjectController;
struct Identity;

// The player picks up objects in the town, and moves, turns, stores or removes them. Moving and storing take effect at
// once, and are undone if the server refuses. An object that is still in hand when the state ends is put back.
//   New<UIStatePlaceOutdoorSelect>(pressed, /*placeButton=*/false)   picks this object up; ends when none is in hand
//   New<UIStatePlaceOutdoorSelect>(nullptr, /*placeButton=*/true)    for every object that is tapped, until ExitMode
class UIStatePlaceOutdoorSelect final : public OutdoorPlaceState {
public:
    UIStatePlaceOutdoorSelect(Ptr<Identity> targetIdentity, bool placeButton);

    void Enter() override;
    void Update() override;
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;
    void ExitMode() override;

    Ref<OutdoorGridObjectController> GetTargetCtrl() const; // null: nothing is picked up

    // ---- the buttons of the bar
    // OkPlace and CancelPlace always work, the others only while an object is picked up.
    void OkPlace() override;
    void CancelPlace() override;
    void RetrievalProp() override;
    void RetrievalPropsByID();
    void RemoveRanchOrFactoryOrFarm();
    void SelectMovingProp(bool active); // marks the object for moving to another area of the town

private:
    void ShowMoveBar() override;
    void SelectPlaceTarget(InstanceID id);
    void ChangeCompleteTarget(); // called after the object in hand is loaded again
    void SwitchToTapped(Ptr<SceneObject> tapped);
    void SetPlaceProp();
    void ResetPlaceProp();
    void ExitUnlessButtonMode();
    void AskAboutTarget(std::string title, std::string question, Action<> onYes, bool destroys = false);
    static void ShowMovingProps(bool active);

    // Where the current touch began. Null if that was on the object in hand, or if the touch is no longer a tap.
    Ptr<SceneObject> touchBeginObj;
};
