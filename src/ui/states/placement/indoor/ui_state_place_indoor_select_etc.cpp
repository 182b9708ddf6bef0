/*
 * Moves or removes wallpaper, floor coverings and partitions that are already laid. A tap finds a
 * covering through CoveringUnder, makes its slot look bare and takes a preview in hand;
 * SetPlaceProp, ResetPlaceProp or one of the retrieval methods then destroys that preview.
 * targetInstance keeps the old slot's number and furnitureRef the covering's row, and these two
 * decide what is sent and which slot is redrawn. The room is switched to separate coverings on
 * entering and back on leaving.
 */
#include "ui/states/placement/indoor/ui_state_place_indoor_select_etc.h"
#include "core/locale/string_util.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "net/net_message_context.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "requests/town/interior_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/states/manager/ui_manager.h"
#include "world/interiors/house_interior_controller.h"
#include "world/objects/identity.h"

UIStatePlaceIndoorSelectEtc::UIStatePlaceIndoorSelectEtc(bool placeButton)
    : CoveringPlaceState(UIState::PlaceIndoorSelect) {
    placeButtonMode = placeButton;
}

void UIStatePlaceIndoorSelectEtc::Enter() {
    CoveringPlaceState::Enter();
    BeginEditing(/*editsCoverings=*/true);
    Room()->ReleaseLinoleumWallpaper();
    Room()->DisableWarp();
    UndoOnLeave([self = Ptr(this), room = Room()] {
        // Runs before the coverings are combined, so that the slot of a covering still in hand has
        // its look back by then.
        self->ResetPlaceProp();
        room->CombineLinoleumWallpaper();
        room->EnableWarp();
    });
}

// ---- picking a covering up

Ptr<Identity> UIStatePlaceIndoorSelectEtc::CoveringUnder(Ray ray) const {
    // The first ray also meets touchable objects, but counts only if the nearest hit is a
    // partition. Otherwise the second ray leaves that layer out, so a touchable object in front
    // doesn't hide the wall or floor covering behind it.
    auto hit = RaycastRoom(ray, LayerDef::maskForPlaceHang | LayerDef::Mask(LayerDef::touchable));
    auto identity = hit ? hit->collider->object->Get<Identity>() : nullptr;
    if (identity && identity->ID().Type == IdentifierType::Partition) return identity;

    hit = RaycastRoom(ray, LayerDef::maskForPlaceHang);
    identity = hit ? hit->collider->object->Get<Identity>() : nullptr;
    auto& data = DataManager::Instance();
    auto& house = *data.MyHouse->HouseRef;
    // A slot that shows the house's own wallpaper or floor has no covering to pick up.
    if (!identity || identity->refID == house.WallPaperID || identity->refID == house.LinoleumID) return nullptr;
    return data.MyAvatar->Furniture->FindItemByRefID(identity->refID) > 0 ? identity : nullptr;
}

void UIStatePlaceIndoorSelectEtc::OnTouchedBeside(Ptr<SceneObject>, Ray ray, bool isTap) {
    if (!isTap) return;
    auto tapped = CoveringUnder(ray);
    InstanceID slot = tapped ? tapped->ID() : InstanceID();
    // Copied now, because putting down the covering in hand may destroy and recreate the tapped partition.
    int32_t refID = tapped ? tapped->refID : 0;
    // Also runs when the tap met no covering, so tapping elsewhere puts down the one in hand.
    SetPlaceProp();
    if (refID != 0) SelectPlaceTarget(slot, refID);
}

void UIStatePlaceIndoorSelectEtc::SelectPlaceTarget(InstanceID slot, int32_t refID) {
    UIManager::Instance().DeselectObject();
    // Both members are set before UncoverOldSlot, which takes the slot number from targetInstance
    // and the kind of covering from furnitureRef.
    targetInstance = slot;
    furnitureRef = Row<Blueprint::Furniture>(refID);
    UncoverOldSlot();
    // Slot numbers begin at 1, so slot 5 is at index 4.
    auto place = Slots().at(size_t(OldSlot() - 1));
    TakeInHand({place.x, place.y}, place.facing);
    ShowMoveBar();
}

void UIStatePlaceIndoorSelectEtc::ShowInSlot(int slotNo, int32_t refID) {
    if (IsOfType(Blueprint::FurnitureType::Partition))
        Room()->SetPartitionBySlot(slotNo, refID);
    else if (IsOfType(Blueprint::FurnitureType::Linoleum))
        Room()->SetLinoleumBySlot(slotNo, refID);
    else
        Room()->SetWallpaperBySlot(slotNo, refID);
}

// The player may hold another covering when the response arrives. Its old slot is then made to look bare again, because
// the response may have shown the room from its data.
void UIStatePlaceIndoorSelectEtc::UncoverOldSlotAfter(Ref<NetMessageContext> request) {
    request->Then(GetUIStateHostage(), [self = Ptr(this)] {
        if (self->IsHolding()) self->UncoverOldSlot();
    });
}

// ---- putting the covering down

void UIStatePlaceIndoorSelectEtc::SetPlaceProp() {
    if (!IsHolding()) return;
    // A covering dropped on its own slot goes back without a request.
    if (!isPlaceable || SlotBelow() == OldSlot()) return ResetPlaceProp();
    // One request carries both changes. Moving row 120 from slot 3 to slot 7 sends {7, 120} and
    // {3, 0}, where 0 empties the slot.
    UncoverOldSlotAfter(SendReplace({{SlotBelow(), furnitureRef->ID}, {OldSlot(), 0}}));
    // Shown before the response. Otherwise the player could still pick up the covering that was replaced, and moving
    // that would also remove the new one.
    ShowInSlot(SlotBelow(), furnitureRef->ID);
    DestroyPreview();
}

void UIStatePlaceIndoorSelectEtc::ResetPlaceProp() {
    if (!IsHolding()) return;
    DestroyPreview();
    // The data still has the covering in its old slot, so matching the room to it undoes the bare
    // look. There may be no room left when the state ends, hence the check.
    if (auto room = Room()) room->MatchCoveringsToData();
}

void UIStatePlaceIndoorSelectEtc::OkPlace() {
    SetPlaceProp();
    ExitUnlessButtonMode();
}

void UIStatePlaceIndoorSelectEtc::CancelPlace() {
    ResetPlaceProp();
    ExitUnlessButtonMode();
}

// ---- removing the covering

void UIStatePlaceIndoorSelectEtc::RetrievalProp() {
    if (!IsHolding()) return;
    // The slot has looked bare since the covering was picked up, so nothing needs redrawing here.
    // The state stays open for the next tap.
    UncoverOldSlotAfter(SendReplace({{OldSlot(), 0}}));
    DestroyPreview();
}

void UIStatePlaceIndoorSelectEtc::RetrievalAllProp() {
    if (!IsHolding()) return;
    // The answer comes after this method has returned, so both actions are wrapped in
    // WhileCurrent. The covering stays in hand until then, because RemoveFromAllSlots still needs
    // its row.
    auto remove = WhileCurrent([self = Ptr(this)] { self->RemoveFromAllSlots(); });
    auto goOn = WhileCurrent([self = Ptr(this)] { self->ShowMoveBar(); });
    MessageWidget::Ask("", StringUtil::GetUIString("RemoveProp_Artifact_Msg") + L10N(furnitureRef)->ExtName,
        [=](MessageWidget::Result answer) { answer == MessageWidget::Result::Yes ? remove() : goOn(); });
}

void UIStatePlaceIndoorSelectEtc::RemoveFromAllSlots() {
    // Picks the request by type; the three take the same argument, the covering's row. Unlike
    // SendReplace they name no slots.
    auto send = IsOfType(Blueprint::FurnitureType::Partition)  ? NetworkHelper::SendPartitionRemoveByRef
                : IsOfType(Blueprint::FurnitureType::Linoleum) ? NetworkHelper::SendLinoleumRemoveByRef
                                                               : NetworkHelper::SendWallPaperRemoveByRef;
    // Nothing here redraws the other slots that have this covering; only the old slot already
    // looks bare.
    UncoverOldSlotAfter(send(furnitureRef->ID));
    DestroyPreview();
}
