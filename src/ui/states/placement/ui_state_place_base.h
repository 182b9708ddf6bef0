#pragma once
#include "core/game/instance_id.h"
#include "engine/routine/routine.h"
#include "ui/states/manager/ui_state_base.h"
#include "ui/states/placement/move_bar_options.h"
#include "ui/states/placement/place_recommendation.h"
#include "world/objects/placement_data.h"
#include <optional>

// What the states share in which the player moves a thing with the finger, outdoors and in rooms: the camera that draws
// it over everything else and follows it to the screen's edges, the bars of buttons, and the steps of a drag.
class UIStatePlaceBase : public UIStateBase {
public:
    static constexpr float PlaceTouchDistance = 200;

    explicit UIStatePlaceBase(UIState id) : UIStateBase(id) {}
    void Enter() override; // what it sets up is undone by UIStateBase::Leave
    void Update() override;
    bool HasCameraStateControl() const override { return true; }
    float GetMaxTouchDistance() const override { return PlaceTouchDistance; }
    InputResult OnZoom(float rate) override;
    InputResult OnRotate(float angle) override;

    static bool IsPlaceSupportID(InstanceID id); // the player may pick it up
    bool GetButtonMode() const { return placeButtonMode; }
    virtual void ExitMode(); // to the basic state

    const PlacementData& PosData() const { return posData; } // where what is in hand would be put down
    bool IsHolding() const { return bool(targetObj); }       // false also while it waits for an answer
    bool IsPlaceable() const { return IsHolding() && isPlaceable; }

    // ---- the buttons of the bars. One that a state doesn't override does nothing.
    virtual void OkPlace() = 0;
    virtual void CancelPlace() = 0;
    virtual void UpdateDir() = 0;
    virtual void MoveUp() {}
    virtual void MoveDown() {}
    virtual void FillLinoleum() {}
    virtual void FillWallPaper() {}
    virtual void RetrievalProp() {}
    virtual void RetrievalAllProp() {}

    // ---- for tutorials: where the thing should go, facing South. The first stays until it is destroyed or the state ends.
    void SetRecommendPos(GridPos gridPos, Ref<Orvo::GrSize> size, Ref<Orvo::Vector2f> pivotOffset);
    bool HasRecommandPos() const { return recommendation.IsShown(); }
    void DestroyRecommend() { recommendation.Remove(); }

protected:
    Ptr<SceneObject> targetObj;                  // the thing in hand; null: none
    std::vector<Ptr<SceneObject>> touchExcludes; // what counts as part of it: itself and its grids
    InstanceID targetInstance;                   // number 0: a new one
    PlacementData posData;                       // of the thing in hand
    bool isPlaceable = false;                    // there
    bool placeButtonMode = false;                // the HUD's button has begun the state, and it outlasts one thing
    bool needUpdate = false;                     // in this frame the view follows lastTargetDragPos at its edges
    Vec3 lastTargetDragPos;                      // pixels
    PlaceRecommendation recommendation;

    void ShowMoveOutdoor(MoveOutdoorOptions options); // for targetInstance
    void ShowMoveIndoor(MoveIndoorOptions options);
    static void HideMoveSupport();
    // Dust where a thing of that width in cells has landed: at orgPos, or at targetObj when that is zero.
    void PlaceFx(int width, Vec3 orgPos = {});

    // ---- the steps of a touch
    bool IsFingerOnTarget() const;                  // the touch under way began on one of touchExcludes
    bool IsExcluded(Ptr<SceneObject> object) const; // it is one of them, or lies below one
    static bool IsDragging();                       // it has gone too far for a tap
    static void StopCamera();                       // at its beginning
    static void PanCamera(Vec3 screenPos);          // by its latest move
    // The nearest point that the ray meets on these layers, apart from touchExcludes.
    std::optional<Vec3> PointUnder(Ray ray, int layerMask) const;
    void SetExclusiveTarget(Ptr<SceneObject> target) const; // it is hit before all that hides it; null: none is

    // ---- places
    static void DragTo(PlacementData& place, Vec3 point);     // its PlacePos follows the point, its cell in steps
    static void Turn(PlacementData& place);                   // a quarter, about its middle
    static float OverlayHeight(bool isOutdoor, GridPos cell); // of the ground, for the grids

    // An effect's template, such as "FX_PlacementGrid".
    Ptr<SceneObject> SpawnUntilLeft(const std::string& templateName);
    void OpenOccupantTextureUntilLeft();

private:
    void ScrollAtEdges() const;
    void EndTouchByGesture();
};
