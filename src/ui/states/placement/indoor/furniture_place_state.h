#pragma once
#include "ui/states/placement/indoor/indoor_place_state.h"

class FurnitureController;
class PlacementGrid;

// A piece of furniture in the player's hand, with all that stands on it. A wall piece keeps to the walls, a carpet lies
// under everything, and a small piece steps onto a table.
class FurniturePlaceState : public IndoorPlaceState {
public:
    explicit FurniturePlaceState(UIState id);
    ~FurniturePlaceState() override;

    void Enter() override;
    void UpdateDir() override;
    void MoveUp() override { HangAt(hangingHeight + HeightStep); }
    void MoveDown() override { HangAt(hangingHeight - HeightStep); }

    // Whether a piece that is no carpet can stand there in the player's house; `standsAt`: how high, as on a table.
    static bool CanStand(GridRect cells, float height, float& standsAt);

protected:
    // Where one of the pieces in hand would stand now.
    struct Standing {
        Ref<FurnitureController> piece;
        PlacementData place;
        float height = 0;

        Ref<Orvo::GrPos3> Pos() const; // for requests
    };

    void TakeInHand(Ref<FurnitureController> piece); // frees its cells. A new wall piece begins at the ceiling
    std::vector<Standing> InHand() const;            // the piece, then those on it; empty when none is held
    void LetGo();                                    // they stay where they are shown, and take no cells by this
    void PuffOfDust();
    void JumpTo(Ray ray);             // to the floor that it meets, if any
    static Action<> ReportOfPoints(); // shows how the room's points have changed since this call

    void OnDraggedTo(const RayHit& hit) final;
    void OnDropped() final;

private:
    static constexpr float HeightStep = 0.5f;
    struct Load {
        Ref<FurnitureController> piece;
        Vec2 offset; // from the middle of the piece that carries it
        float above; // that piece's foot
        Blueprint::Direction direction;
    };

    bool IsWallPiece() const;
    float StackHeight() const;
    void HangAt(float height);
    void KeepWithinWalls();
    void UpdatePos(); // tests posData, and shows pieces and previews there

    Ref<FurnitureController> targetCtrl;
    std::vector<Load> loadableCtrls;
    Ptr<PlacementGrid> placementGrid;
    float checkHeight = 0;   // at which it stands or hangs, by the last test
    float hangingHeight = 0; // of a wall piece's foot
};
