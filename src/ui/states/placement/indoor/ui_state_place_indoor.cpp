/*
 * Places one new piece of furniture. Enter spawns it locally under an ID with number 0, and
 * OkPlace sends its row, position and direction, then lets go. Leaving the state despawns the
 * local piece, and the response leads back to the catalogue.
 */
#include "ui/states/placement/indoor/ui_state_place_indoor.h"
#include "requests/town/interior_requests.h"
#include "state/town/house_data.h"
#include "world/interiors/furniture_manager.h"

UIStatePlaceIndoor::UIStatePlaceIndoor(int32_t targetRefId, Vec3 touchScreenPos)
    : FurniturePlaceState(UIState::PlaceIndoor), targetRefId(targetRefId) {
    lastTargetDragPos = touchScreenPos;
}

void UIStatePlaceIndoor::Enter() {
    FurniturePlaceState::Enter();
    const InstanceID unknownToServer{IdentifierType::Furniture, 0};
    auto data = New<FurnitureData>();
    data->Set(unknownToServer, targetRefId);
    data->SetPos(CalcStartPos(), Blueprint::Direction::South);
    UndoOnLeave([self = Ptr(this), unknownToServer] {
        self->LetGo();
        FurnitureManager::Instance().Despawn(unknownToServer);
    });
    TakeInHand(FurnitureManager::Instance().Spawn(data));
}

void UIStatePlaceIndoor::OnTouchedBeside(Ptr<SceneObject>, Ray ray, bool isTap) {
    if (isTap)
        MoveThingToRayHit(ray);
    else
        OnDropped();
}

void UIStatePlaceIndoor::OkPlace() {
    if (!IsHolding()) return;
    UpdatePos(); // a late response may have put another piece there since this one was dropped
    if (!isPlaceable) return OnDropped();
    // The reporter is created here, before the request is sent, and runs once the response has
    // arrived.
    auto afterResponse = [report = InteriorPointChangeReporter()] {
        report();
        ReturnToCatalogue();
    };
    // Read while the piece is still in hand, because LetGo follows below.
    auto held = PiecesInHand().front();
    ContinueAfter(NetworkHelper::SendDecoItemAdd(targetRefId, held.Pos(), held.place.Direction), afterResponse);
    ShowDust();
    LetGo();
}
