#pragma once
#include "ui/states/placement/ui_state_place_base.h"

class GridObjectController;
class PlaceableKind;
class PlacementGrid;
struct PlaceSpot;

// Base of the states that place a new object outdoors or move an existing one. Manages the object in hand, the
// rectangle below it, and the overlays that show the town's land.
class OutdoorPlaceState : public UIStatePlaceBase {
public:
    void Enter() override;
    void Update() override;
    bool OnMessage(Ref<EventBase> msg) override;
    void UpdateDir() override;

protected:
    explicit OutdoorPlaceState(UIState id);
    ~OutdoorPlaceState() override;

    const PlaceableKind* kind = nullptr; // the kind of the object that is, or was last, in hand
    int32_t targetRefId = 0;
    Ref<GridObjectController> targetCtrl; // null: nothing is in hand
    bool dragWorld = false;               // the current touch didn't begin on the object in hand
    bool noHitObject = false;             // the touch didn't begin on the object, and may still be a tap

    virtual void ShowMoveBar() = 0;
    void ShowRegionGrids();

    // Picks the object up where it is. Called again when the object gets a new scene object.
    void TakeInHand(Ref<GridObjectController> thing);
    void LetGo();   // leaves the object where it is, without placing it
    void PutDown(); // puts the object down at posData and lets go of it
    void BeginTouch(Vec3 screenPos);
    void EndTouch();
    bool MoveThingToRayHit(Ray ray); // moves the object to the ground below the ray; false: there is no ground
    void SnapToCell();
    void UpdatePos(); // updates isPlaceable, and shows the object and its rectangle at posData
    PlaceSpot Spot() const;
    // In a tutorial, the player can't move the camera, so this moves the object in hand to where it is visible.
    void MoveThingIntoView();
    // Moves the camera if the object in hand is off the screen or behind the button bar.
    void KeepThingInView() const;
    // Moves the camera if the last object put down is off the screen or behind the catalogue.
    void KeepPlacedThingInView() const;
    bool HasPlaced() const { return placedAt.has_value(); }

private:
    // In a tutorial, returns the nearest visible position. Otherwise returns `place` itself.
    Vec3 NearestVisible(Vec3 place) const;
    void RemoveRegionGrids();
    void UpdateObstacles(GridRect rect, float height);

    std::optional<Vec3> placedAt;

    Ptr<PlacementGrid> placementGrid, obstacles;
    Ptr<SceneObject> regionGrid, regionGrid2;
    Ptr<SceneObject> selectedCollider; // makes the object's whole footprint touchable
};
