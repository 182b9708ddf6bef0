#pragma once
#include "core/game/instance_id.h"
#include "engine/routine/routine.h"
#include "ui/states/manager/ui_state_base.h"
#include "ui/states/placement/move_bar_options.h"
#include "ui/states/placement/place_recommendation.h"
#include "world/objects/placement_data.h"
#include <optional>

// Base of the states in which the player moves an object with a finger, outdoors or indoors. Draws the object in front
// of everything else, scrolls at the screen's edges, shows the button bars, and provides the steps of a drag.
class UIStatePlaceBase : public UIStateBase {
public:
    static constexpr float PlaceTouchDistance = 200;

    explicit UIStatePlaceBase(UIState id) : UIStateBase(id) {}
    void Enter() override; // UIStateBase::Leave undoes what Enter sets up
    void Update() override;
    bool HasCameraStateControl() const override { return true; }
    float GetMaxTouchDistance() const override { return PlaceTouchDistance; }
    InputResult OnZoom(float rate) override;
    InputResult OnRotate(float angle) override;

    static bool IsPlaceSupportID(InstanceID id); // whether the player may pick up this object
    bool GetButtonMode() const { return placeButtonMode; }
    virtual void ExitMode(); // returns to the basic state

    const PlacementData& PosData() const { return posData; } // where the object in hand would be put down
    bool IsHolding() const { return bool(targetObj); }       // may be false while waiting for a response
    bool IsPlaceable() const { return IsHolding() && isPlaceable; }

    // ---- the buttons of the bars
    // Buttons that a state doesn't override do nothing.
    virtual void OkPlace() = 0;
    virtual void CancelPlace() = 0;
    virtual void UpdateDir() = 0;
    virtual void MoveUp() {}
    virtual void MoveDown() {}
    virtual void FillLinoleum() {}
    virtual void FillWallPaper() {}
    virtual void RetrievalProp() {}
    virtual void RetrievalAllProp() {}

    // ---- for tutorials
    // Shows where the object should be placed, facing South. Does nothing if a place is already shown. The place stays
    // marked until DestroyRecommend is called or the state is left.
    void SetRecommendPos(GridPos gridPos, Ref<Orvo::GrSize> size, Ref<Orvo::Vector2f> pivotOffset);
    bool HasRecommandPos() const { return recommendation.IsShown(); }
    void DestroyRecommend() { recommendation.Remove(); }

protected:
    Ptr<SceneObject> targetObj;                  // the object in hand, or null
    std::vector<Ptr<SceneObject>> touchExcludes; // what counts as part of the object: itself and its grids
    InstanceID targetInstance;                   // number 0: a new object
    PlacementData posData;                       // the placement of the object in hand
    bool isPlaceable = false;                    // the object can be put down at posData
    bool placeButtonMode = false;                // entered with the HUD's button: the state continues after one object
    bool needUpdate = false;                     // scroll in this frame if lastTargetDragPos is at the screen's edge
    Vec3 lastTargetDragPos;                      // pixels
    PlaceRecommendation recommendation;

    void ShowMoveOutdoor(MoveOutdoorOptions options); // shows the button bar for targetInstance
    void ShowMoveIndoor(MoveIndoorOptions options);
    static void HideMoveSupport();
    // Shows dust where an object has landed: at orgPos, or at targetObj if orgPos is zero. `width` is in cells.
    void PlaceFx(int width, Vec3 orgPos = {});

    // ---- the steps of a touch
    bool IsFingerOnTarget() const;                      // the current touch began on one of touchExcludes
    bool IsPartOfTarget(Ptr<SceneObject> object) const; // the object is one of touchExcludes, or a descendant of one
    static bool IsDragging();                           // the touch has moved too far for a tap
    static void StopCamera();                           // call this when a touch begins
    static void PanCamera(Vec3 screenPos);              // moves the camera by the latest move of the touch
    // Returns the nearest point that the ray hits on these layers, ignoring touchExcludes.
    std::optional<Vec3> PointUnder(Ray ray, int layerMask) const;
    void SetRaycastTarget(Ptr<SceneObject> target) const; // touches hit it even if something hides it; null: none

    // ---- positions
    static void DragTo(PlacementData& place, Vec3 point); // PlacePos follows the point exactly, GridPos cell by cell
    static void Turn(PlacementData& place);               // turns the object by 90 degrees around its middle
    static float OverlayHeight(bool isOutdoor, GridPos cell); // the height of the ground, where the grids are drawn

    // Spawns an effect, such as "FX_PlacementGrid", and destroys it when the state is left.
    Ptr<SceneObject> SpawnUntilLeft(const std::string& templateName);
    void OpenOccupantTextureUntilLeft();

private:
    void ScrollAtEdges() const;
    void EndTouchByGesture();
};
