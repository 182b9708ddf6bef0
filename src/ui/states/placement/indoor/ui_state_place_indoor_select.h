#pragma once
#include "ui/states/placement/indoor/furniture_place_state.h"

struct Identity;

// The player picks up furniture that is already in the house, and moves, turns or stores it. A move is shown
// immediately. A piece that is still in hand when the state ends is put back.
class UIStatePlaceIndoorSelect final : public FurniturePlaceState {
public:
    // pressed: the piece to begin with, or null. placeButton: the mode lasts until the player leaves it.
    UIStatePlaceIndoorSelect(Ptr<Identity> pressed, bool placeButton);

    void Enter() override;
    void OkPlace() override;
    void CancelPlace() override;
    void RetrievalProp() override;

private:
    void OnTouchedBeside(Ptr<SceneObject> began, Ray ray, bool isTap) override;
    bool SelectPlaceTarget(InstanceID piece); // false: there is no such piece
    void SetPlaceProp();
    void ResetPlaceProp();

    const InstanceID firstPiece;
};
