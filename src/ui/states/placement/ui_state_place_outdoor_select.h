#pragma once
#include "ui/states/placement/outdoor_place_state.h"

class OutdoorGridObjectController;
struct Identity;

// The player picks things of the town up, and moves, turns, stores or removes them. They show the change at once, and
// go back when the server refuses it. One that is still in hand when the state ends goes back too.
//   New<UIStatePlaceOutdoorSelect>(pressed, /*placeButton=*/false)   for this one thing
//   New<UIStatePlaceOutdoorSelect>(nullptr, /*placeButton=*/true)    for whatever is tapped, until ExitMode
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

    // ---- the bar's buttons. All but the first two do nothing while nothing is picked up.
    void OkPlace() override;
    void CancelPlace() override;
    void RetrievalProp() override;
    void RetrievalPropsByID();
    void RemoveRanchOrFactoryOrFarm();
    void SelectMovingProp(bool active); // marks it for moving to another area of the town

private:
    void ShowMoveBar() override;
    void SelectPlaceTarget(InstanceID id);
    void ChangeCompleteTarget(); // what is picked up has been loaded anew
    void SelectTapped(Ptr<SceneObject> tapped);
    void SetPlaceProp();
    void ResetPlaceProp();
    void EndEdit();
    void AskAboutTarget(std::string title, std::string question, Action<> onYes);
    static void ShowMovingProps(bool active);

    Ptr<SceneObject> touchBeginObj; // below a touch that began beside the thing in hand, while that is a tap
};
