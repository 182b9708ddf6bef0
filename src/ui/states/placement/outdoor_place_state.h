#pragma once
#include "ui/states/placement/ui_state_place_base.h"

class GridObjectController;
class PlaceableKind;
class PlacementGrid;
struct PlaceSpot;

// What placing a new thing outdoors and moving one that stands there share: the thing in hand, the rectangle below it,
// and the overlays of the town's land.
class OutdoorPlaceState : public UIStatePlaceBase {
public:
    void Enter() override;
    bool OnMessage(Ref<EventBase> msg) override;
    void UpdateDir() override;

protected:
    explicit OutdoorPlaceState(UIState id);
    ~OutdoorPlaceState() override;

    const PlaceableKind* kind = nullptr; // of the thing in hand, or of the last one
    int32_t targetRefId = 0;
    Ref<GridObjectController> targetCtrl; // null: nothing is in hand
    bool dragWorld = false;               // the touch under way began beside it
    bool noHitObject = false;             // and is still a tap

    virtual void ShowMoveBar() = 0;
    void ShowLand();

    void TakeInHand(Ref<GridObjectController> thing); // where it stands; also again, when it has a new scene object
    void LetGo();                                     // leaves the thing as it is
    void PutDown();                                   // at posData, and lets go
    void BeginTouch(Vec3 screenPos);
    void EndTouch();
    bool FollowRay(Ray ray); // to the ground below it; false: there is none
    void SnapToCell();
    void UpdatePos(); // tests posData, and shows it with the thing and its rectangle
    PlaceSpot Spot() const;
    void KeepInView();                // in a lesson, where the player can't move the view: the thing in hand
    void BringIntoView() const;       // the thing in hand: from below the bar, and from off the screen
    void BringPlacedIntoView() const; // the thing put down last: from below the catalogue
    bool HasPlaced() const { return placedAt.has_value(); }

private:
    Vec3 StayInView(Vec3 place) const; // anywhere but in a lesson, the same place
    void RemoveLand();
    void ShowWhatIsInTheWay(GridRect rect, float height);

    std::optional<Vec3> placedAt;

    Ptr<PlacementGrid> placementGrid, obstacles;
    Ptr<SceneObject> regionGrid, regionGrid2;
    Ptr<SceneObject> selectedCollider; // makes all of the thing's room touchable
};
