#pragma once
#include "ui/states/placement/catalogue_card.h"
#include "ui/states/placement/outdoor_place_state.h"

// The player puts a thing from the catalogue into the town: a new one, one from storage, or one from another area.
// Afterwards the catalogue opens again, unless the kind comes in a series: then the next one is offered.
class UIStatePlaceOutdoor final : public OutdoorPlaceState {
public:
    // The thing appears below touchScreenPos. movingId: its number when it comes from another area, else 0.
    UIStatePlaceOutdoor(
        int32_t targetRefId, IdentifierType targetType, Vec3 touchScreenPos, PlacePrice price, int64_t movingId = 0);

    void Enter() override;
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;

    void OkPlace() override;
    void CancelPlace() override; // back to the catalogue

private:
    void ShowMoveBar() override;
    GridPos CalcStartPos() const;
    void CreatePlaceTarget(GridPos cell);
    void ClearObjects();

    void Drop();
    void ContinueSeriesTowards(GridPos cell);
    void SetForcePlaceablePos();

    bool CheckPrice();
    void SetPlaceProp(Action<> followUp);
    void SendPlace(Action<> onAnswer);
    void SucceedPlace();
    void SetAutoNextPlace();
    bool FitsAt(GridPos cell) const; // the next one of a series
    GridPos FindAutoDirGrid() const;

    PlacePrice price;
    const int64_t movingId;
    std::vector<Ptr<SceneObject>> fittingPlaces; // overlays
    bool isUnusedDeco = false;                   // it comes from storage
    bool playDropSound = false;                  // has been played

    // While several things of a kind are placed, one after another:
    GridPos lastGridPos;                   // of the thing that was confirmed last
    std::pair<int32_t, int32_t> questStep; // of the main quest, when it asked for such things by then
    Blueprint::Direction autoPlaceDir = Blueprint::Direction::East;
    bool isAutoPlaceState = false; // the thing in hand stands where it was offered
};
