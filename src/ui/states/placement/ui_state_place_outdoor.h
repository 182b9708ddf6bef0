#pragma once
#include "ui/states/placement/catalogue_card.h"
#include "ui/states/placement/outdoor_place_state.h"

// The player places an object from the catalogue in the town: a new one, one from storage, or one from another area.
// Afterwards, if the kind comes in a series, the next object is offered. Otherwise, the catalogue opens again.
class UIStatePlaceOutdoor final : public OutdoorPlaceState {
public:
    // The object appears on the ground at touchScreenPos. movingId: the number of an object that is moved here from another
    // area; 0: a new one, or one from storage.
    UIStatePlaceOutdoor(
        int32_t targetRefId, IdentifierType targetType, Vec3 touchScreenPos, PlacePrice price, int64_t movingId = 0);

    void Enter() override;
    InputResult OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) override;
    InputResult OnTouchMove(Ray ray, Vec3 screenPos) override;
    InputResult OnTouchEnd(Ray ray, Vec3 screenPos) override;

    void OkPlace() override;
    void CancelPlace() override; // returns to the catalogue

private:
    void ShowMoveBar() override;
    GridPos CalcStartPos() const;
    void CreatePlaceTarget(GridPos cell);
    void ClearObjects();

    void Drop();
    void SetSeriesDirection(GridPos cell);
    void SetForcePlaceablePos();

    void UpdatePrice();
    bool CanPayOrOpenShop();
    void SetPlaceProp(Action<> followUp);
    void SucceedPlace();
    void SetAutoNextPlace();
    bool FitsAt(GridPos cell) const; // whether the next object of a series fits in this cell
    GridPos FindAutoDirGrid() const;

    PlacePrice price;
    const int64_t movingId;
    std::vector<Ptr<SceneObject>> fittingPlaces; // overlays on the places where the object fits
    bool isUnusedDeco = false;                   // the object comes from storage
    bool playDropSound = false;                  // the sound of the first drop has been played

    // For a series, in which several objects of one kind are placed one after another:
    GridPos lastGridPos; // the position of the most recently confirmed object
    // The main quest's step when that object was placed, if the step asked for such objects. Otherwise 0.
    std::pair<int32_t, int32_t> questStep;
    Blueprint::Direction autoPlaceDir = Blueprint::Direction::East;
    bool isAutoPlaceState = false; // the object in hand is still where it was offered
};
