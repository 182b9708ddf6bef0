#pragma once
#include "ui/states/placement/indoor/indoor_place_state.h"

class FurnitureController;
class PlacementGrid;

// Base of the states in which the player holds a piece of furniture, with everything on top of it. Wall pieces stay on
// the walls, carpets lie under everything else, and small pieces can be dragged onto a table.
class FurniturePlaceState : public IndoorPlaceState {
public:
    explicit FurniturePlaceState(UIState id);
    ~FurniturePlaceState() override;

    void Enter() override;
    void UpdateDir() override;
    void MoveUp() override { HangAt(hangingHeight + HeightStep); }
    void MoveDown() override { HangAt(hangingHeight - HeightStep); }

    // Returns true if a piece that isn't a carpet can stand there in the player's house. `standsAt` is set to its
    // height, such as that of a table.
    static bool CanStand(GridRect cells, float height, float& standsAt);

protected:
    // Where one of the pieces in hand would be placed now.
    struct PieceInHand {
        Ref<FurnitureController> piece;
        PlacementData place;
        float height = 0;

        Ref<Orvo::GrPos3> Pos() const; // the position, in the format that requests need
    };

    void TakeInHand(Ref<FurnitureController> piece); // frees its cells; a new wall piece starts at the ceiling
    std::vector<PieceInHand> PiecesInHand() const;   // the piece, then those on it; empty if none is held
    void LetGo();     // leaves the pieces where they are shown, but doesn't occupy their cells
    void UpdatePos(); // updates isPlaceable, and shows the pieces and their grids at posData
    void ShowDust();
    void MoveThingToRayHit(Ray ray); // moves it to the floor or wall that the ray hits; always calls OnDropped
    // Returns an action that shows how the room's points have changed since this call.
    static Action<> InteriorPointChangeReporter();

    void OnDraggedTo(const RayHit& hit) final;
    void OnDropped() final;

private:
    static constexpr float HeightStep = 0.5f;
    struct CarriedPiece {
        Ref<FurnitureController> piece;
        Vec2 offset; // from the middle of the piece that carries it
        float above; // height above the bottom of that piece
        Blueprint::Direction direction;
    };

    bool IsWallPiece() const;
    float StackHeight() const;
    void HangAt(float height);
    void KeepWithinWalls();

    Ref<FurnitureController> targetCtrl;
    std::vector<CarriedPiece> loadableCtrls;
    Ptr<PlacementGrid> placementGrid;
    float checkHeight = 0;   // the height at which the piece stands or hangs, according to the last check
    float hangingHeight = 0; // the height of a wall piece's lower edge
};
