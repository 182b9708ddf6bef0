/*
 * Moves, turns and stores furniture that already stands in the house. Selecting a piece takes its
 * controller in hand; SetPlaceProp sends and stores the new places, and ResetPlaceProp lets go and
 * puts the pieces where their data says. Both confirming and cancelling end in ResetPlaceProp, so
 * what differs is whether the data was changed before it.
 */
#include "ui/states/placement/indoor/ui_state_place_indoor_select.h"
#include "requests/town/interior_requests.h"
#include "state/town/house_data.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "world/interiors/furniture_manager.h"
#include "world/objects/identity.h"

// Constructing this object at program start registers the state for long presses indoors.
static const RegisteredLongPressState pickUpFurniture(
    RegisteredLongPressState::Indoor, [](Ptr<Identity> piece) -> Ref<UIStateBase> {
        return New<UIStatePlaceIndoorSelect>(piece, /*placeButton=*/false);
    });

// Keeps the ID instead of the pointer. Enter looks the piece up again, and if there is none the
// state begins with an empty hand.
UIStatePlaceIndoorSelect::UIStatePlaceIndoorSelect(Ptr<Identity> pressed, bool placeButton)
    : FurniturePlaceState(UIState::PlaceIndoorSelect), firstPiece(pressed ? pressed->ID() : InstanceID()) {
    placeButtonMode = placeButton;
}

void UIStatePlaceIndoorSelect::Enter() {
    FurniturePlaceState::Enter();
    BeginEditing(/*editsCoverings=*/false);
    UndoOnLeave([self = Ptr(this)] { self->ResetPlaceProp(); });
    SelectPlaceTarget(firstPiece);
}

bool UIStatePlaceIndoorSelect::SelectPlaceTarget(InstanceID piece) {
    UIManager::Instance().DeselectObject();
    auto ctrl = At(FurnitureManager::Instance().Ctrls, piece);
    if (ctrl) TakeInHand(ctrl);
    return bool(ctrl);
}

void UIStatePlaceIndoorSelect::OnTouchedBeside(Ptr<SceneObject> began, Ray ray, bool isTap) {
    if (!isTap) return;
    auto identity = began ? began->Get<Identity>() : nullptr;
    if (identity && identity->ID().Type == IdentifierType::Furniture) {
        // Settles the piece in hand before another is taken: it stays at its new place if it fits
        // there, and otherwise goes back.
        SetPlaceProp();
        if (SelectPlaceTarget(identity->ID())) OnDropped();
    } else if (IsHolding())
        MoveThingToRayHit(ray);
}

// ---- putting the furniture down

static void ReturnToStoredPlace(FurnitureController& piece) {
    if (!piece.Loaded) return; // the room was unloaded, or the server has removed the piece
    piece.Relocate(piece.Data->GridPos, piece.Data->Direction);
}

void UIStatePlaceIndoorSelect::SetPlaceProp() {
    if (!IsHolding()) return;
    if (!isPlaceable) return ResetPlaceProp();
    ShowDust();
    for (auto& held : PiecesInHand()) {
        NetworkHelper::SendDecoItemMove(held.piece->ID().No, held.Pos(), held.place.Direction);
        // The data changes without waiting for the response. ResetPlaceProp below reads it, and so
        // leaves the pieces at their new places.
        held.piece->Data->SetPos(held.Pos(), held.place.Direction);
    }
    ResetPlaceProp();
}

void UIStatePlaceIndoorSelect::ResetPlaceProp() {
    // Collected before LetGo, after which the hand no longer lists them.
    auto pieces = PiecesInHand();
    LetGo();
    for (auto& held : pieces) ReturnToStoredPlace(*held.piece);
}

void UIStatePlaceIndoorSelect::OkPlace() {
    SetPlaceProp();
    ExitUnlessButtonMode();
}

void UIStatePlaceIndoorSelect::CancelPlace() {
    ResetPlaceProp();
    ExitUnlessButtonMode();
}

void UIStatePlaceIndoorSelect::RetrievalProp() {
    if (PiecesInHand().size() != 1) return; // otherwise, anything on top of the piece would be left in the air
    InstanceID piece = targetInstance;
    // Lets go first, so that the state holds nothing that Despawn is about to remove.
    LetGo();
    FurnitureManager::Instance().Despawn(piece);
    NetworkHelper::SendDecoItemRemove(piece.No)->Then(InteriorPointChangeReporter());
    ExitUnlessButtonMode();
}
