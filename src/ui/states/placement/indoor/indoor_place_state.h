#pragma once
#include "state/town/room_layout.h"
#include "ui/states/placement/ui_state_place_base.h"

class HouseInteriorController;
class NetMessageContext;
class PlacementCubeGrid;
struct RayHit;

// What the four states share in which the player holds something in the house. A touch that begins on what is held drags
// it, any other drag moves the camera, and the town hears none of them.
class IndoorPlaceState : public UIStatePlaceBase {
public:
    using UIStatePlaceBase::UIStatePlaceBase;
    void Enter() override;

    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) final;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) final;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) final;

protected:
    static constexpr float RoomHeight = 3;

    bool awaitsAnswer = false;                // what is held has been sent, and touches only move the camera
    bool hasPlaced = false;                   // something new was sent before what is held now
    Ptr<PlacementCubeGrid> placementCubeGrid; // the room that it takes, in the colour of isPlaceable

    virtual void OnDraggedTo(const RayHit& hit) = 0; // on the floor or on a wall
    virtual void OnDropped() = 0;
    // A touch beside what is held has ended. `began` is what it began on, and may be nothing.
    virtual void OnTouchedBeside(Ptr<SceneObject> began, Ray ray, bool isTap) = 0;

    // Touches only move the camera until the answer, which `followUp` follows, and who has waited long may leave.
    void WaitFor(Ref<NetMessageContext> request, Action<> followUp);
    void BeginEditing(bool editsCoverings); // for the states that pick things up: the buttons of that mode
    void EndEdit();                         // to the basic state, unless the HUD's button has begun the mode
    static void ShowCatalogue();            // the state in which nothing is held
    GridPos CalcStartPos() const;           // the cell below lastTargetDragPos; beside the room, its middle
    void SnapToWall();                      // posData goes to the nearest wall, and faces away from it
    void FaceWall(const RayHit& hit);       // if that is on a wall: in a corner, SnapToWall then takes that one
    std::optional<RayHit> RoomUnder(Ray ray, int layerMask) const; // not what is held, nor a wall from behind

    static RoomLayout Layout();
    static Ref<HouseInteriorController> Room();
    template<class Preview> Ptr<Preview> SpawnHiddenPreview(const std::string& templateName) {
        return SpawnHidden(templateName)->template Get<Preview>();
    }

private:
    Ptr<SceneObject> SpawnHidden(const std::string& templateName);

    bool dragWorld = false; // the touch under way began beside what is held
    Ptr<SceneObject> touchBeginObj;
};
