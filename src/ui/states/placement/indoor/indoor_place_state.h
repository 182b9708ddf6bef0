#pragma once
#include "state/town/room_layout.h"
#include "ui/states/placement/ui_state_place_base.h"

class HouseInteriorController;
class NetMessageContext;
class PlacementCubeGrid;
struct RayHit;

// Base of the four states in which the player holds something in the house. A touch that begins on the object in hand
// drags it, and any other drag moves the camera. No touch reaches the rest of the game.
class IndoorPlaceState : public UIStatePlaceBase {
public:
    using UIStatePlaceBase::UIStatePlaceBase;
    void Enter() override;

    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) final;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) final;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) final;

protected:
    static constexpr float RoomHeight = 3;

    bool awaitsResponse = false; // a request was sent for the object in hand, and touches only move the camera
    bool hasPlaced = false;      // something new was placed before the object in hand
    Ptr<PlacementCubeGrid> placementCubeGrid; // the space that the object takes; its colour shows isPlaceable

    virtual void OnDraggedTo(const RayHit& hit) = 0; // the hit is on the floor or on a wall
    virtual void OnDropped() = 0;
    // Called when a touch that didn't begin on the object in hand ends. `began`: where it began, or null.
    virtual void OnTouchedBeside(Ptr<SceneObject> began, Ray ray, bool isTap) = 0;

    // Waits for the response, and then calls `followUp`. Until then, touches only move the camera. If the response
    // takes a long time, the player can leave.
    void ContinueAfter(Ref<NetMessageContext> request, Action<> followUp);
    // Begins the mode in which the player picks up what is already placed, and shows the buttons of that mode.
    void BeginEditing(bool editsCoverings);
    void ExitUnlessButtonMode();     // returns to the basic state, unless the mode was entered with the HUD's button
    static void ReturnToCatalogue(); // opens the catalogue again, with nothing in hand
    GridPos CalcStartPos() const;    // the cell at lastTargetDragPos, or the room's middle if that is outside
    void SnapToWall();               // moves posData to the nearest wall and turns it away from the wall
    // If the hit is on a wall, turns posData away from it. In a corner, SnapToWall then chooses that wall.
    void TurnAwayFromWall(const RayHit& hit);
    // Returns what the ray hits in the room. Ignores the object in hand, and walls seen from behind.
    std::optional<RayHit> RaycastRoom(Ray ray, int layerMask) const;

    static RoomLayout Layout();
    static Ref<HouseInteriorController> Room();
    template<class Preview> Ptr<Preview> SpawnHiddenPreview(const std::string& templateName) {
        return SpawnHidden(templateName)->template Get<Preview>();
    }

private:
    Ptr<SceneObject> SpawnHidden(const std::string& templateName);

    bool dragWorld = false; // the current touch didn't begin on the object in hand
    Ptr<SceneObject> touchBeginObj;
};
