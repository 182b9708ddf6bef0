/*
 * Takes objects that already stand in the town in hand, lets them follow the finger, and then
 * either sends the new spot to the server or puts them back. SelectPlaceTarget fills the hand and
 * sets kind and targetRefId; SetPlaceProp and ResetPlaceProp empty it again. While the hand is
 * empty, kind may be null, so the methods here check targetCtrl before they use it. Changes show
 * before the server answers, and Placement's OriginPos and OriginDir are what an object falls back
 * to.
 */
#include "ui/states/placement/ui_state_place_outdoor_select.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/game/world_scene_data.h"
#include "core/locale/string_util.h"
#include "net/network_manager.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/town/moving_prop_data.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_data.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "world/cached_scene_objects.h"
#include "world/camera/player_camera.h"
#include "world/objects/identity.h"

// Registered during static initialization, so a long press outdoors can create this state without
// the input code knowing the class.
static const RegisteredLongPressState pickUpOutdoors(
    RegisteredLongPressState::Outdoor, [](Ptr<Identity> thing) -> Ref<UIStateBase> {
        return New<UIStatePlaceOutdoorSelect>(thing, /*placeButton=*/false);
    });

static MovingPropData& MovingProps() { return *DataManager::Instance().GameSession->MovingProps; }

UIStatePlaceOutdoorSelect::UIStatePlaceOutdoorSelect(Ptr<Identity> targetIdentity, bool placeButton)
    : OutdoorPlaceState(UIState::PlaceOutdoorSelect) {
    placeButtonMode = placeButton;
    // With a null identity, targetInstance keeps its default. Enter doesn't read it in button
    // mode, where the first tap chooses the object.
    if (targetIdentity) targetInstance = targetIdentity->ID();
}

void UIStatePlaceOutdoorSelect::Enter() {
    OutdoorPlaceState::Enter();
    AvatarManager::Instance().ReleaseAllProps(DataManager::Instance().GetWorldScene()->InteriorID);
    UndoOnLeave([] { AvatarManager::Instance().RequestOthersActions(); });
    GameManager->Scene->GetPlayerCamera()->CheckCameraStateAtTownScene(StateSteps::PlayersCharacter());
    StateSteps::HideHud();
    StateSteps::HideSideWidgets();
    if (placeButtonMode) ShowUntilLeft("Exit Place Button");
    OpenOccupantTextureUntilLeft();
    ShowRegionGrids();
    ShowMovingProps(true);
    UndoOnLeave([] { ShowMovingProps(false); });
    UndoOnLeave([] { WidgetManager::Instance().Hide(FingerWidget::Id); });
    // Covers exits that bypass the buttons: whatever is still in hand when the state ends goes
    // back to its origin.
    UndoOnLeave([self = Ptr(this)] { self->ResetPlaceProp(); });
    if (!placeButtonMode) SelectPlaceTarget(targetInstance);
}

// Adapts to responses, which may remove the object in hand, load it again or move it.
void UIStatePlaceOutdoorSelect::Update() {
    OutdoorPlaceState::Update();
    if (!targetCtrl) return;
    // Tested first, because an unloaded object has nothing left to hold. In button mode
    // CancelPlace just empties the hand and the state goes on.
    if (!targetCtrl->Loaded)
        CancelPlace();
    else if (targetCtrl->GetSceneObject() != targetObj)
        ChangeCompleteTarget();
    else if (targetCtrl->Placement.GridPos != posData.GridPos || targetCtrl->Placement.Direction != posData.Direction)
        UpdatePos();
}

void UIStatePlaceOutdoorSelect::ExitMode() {
    ResetPlaceProp();
    OutdoorPlaceState::ExitMode();
}

// ---- picking an object up

Ref<OutdoorGridObjectController> UIStatePlaceOutdoorSelect::GetTargetCtrl() const {
    return As<OutdoorGridObjectController>(targetCtrl);
}

// Leaves the hand empty, without a message, if the type is unknown, the object may not be picked
// up, or it has no scene object at the moment.
void UIStatePlaceOutdoorSelect::SelectPlaceTarget(InstanceID id) {
    UIManager::Instance().DeselectObject();
    kind = PlaceableKind::Of(id.Type);
    auto thing = kind && kind->CanPickUp(id.No) ? kind->Find(id.No) : nullptr;
    if (!thing || !thing->GetSceneObject()) return;
    kind = PlaceableKind::Of(thing->ID().Type); // an animal is moved with its ranch
    targetRefId = thing->GetSceneObject()->Get<Identity>()->refID;
    kind->OnPickedUp(*thing);
    TakeInHand(thing);
}

// The controller has survived but its scene object is new, so the object is taken in hand again.
// kind and targetRefId still apply.
void UIStatePlaceOutdoorSelect::ChangeCompleteTarget() {
    kind->OnPickedUp(*GetTargetCtrl());
    TakeInHand(targetCtrl);
}

void UIStatePlaceOutdoorSelect::SwitchToTapped(Ptr<SceneObject> tapped) {
    auto identity = tapped->Get<Identity>();
    if (!identity || !IsPlaceSupportID(identity->ID())) return;
    // Tapping another object confirms the one in hand, or puts it back if it doesn't fit. This
    // must come before SelectPlaceTarget, which overwrites the kind that the request needs.
    SetPlaceProp();
    SelectPlaceTarget(identity->ID());
}

void UIStatePlaceOutdoorSelect::ShowMoveBar() {
    if (!targetCtrl) return;
    ShowMoveOutdoor(
        {.rotate = kind->CanTurn(targetRefId), .isPlaceable = isPlaceable, .isRemoveAll = kind->CanStoreAll()});
}

// ---- touches

InputResult UIStatePlaceOutdoorSelect::OnTouchBegin(Ptr<SceneObject>, Ray, Vec3 screenPos) {
    BeginTouch(screenPos);
    // Read after BeginTouch, which determines dragWorld for this touch.
    touchBeginObj = dragWorld ? InputManager::Instance().GetSelectedObject() : nullptr;
    return InputResult::Override;
}

InputResult UIStatePlaceOutdoorSelect::OnTouchMove(Ray ray, Vec3 screenPos) {
    // A small tremble of the finger ends here and leaves touchBeginObj set, so the touch still
    // counts as a tap.
    if (!IsDragging()) return InputResult::Override;
    noHitObject = false;
    touchBeginObj = nullptr;
    if (dragWorld)
        PanCamera(screenPos);
    else if (targetCtrl) {
        lastTargetDragPos = screenPos;
        // Scrolling at the edges continues only while the ray hits a spot to which the object can
        // follow.
        needUpdate = MoveThingToRayHit(ray);
    }
    return InputResult::Override;
}

InputResult UIStatePlaceOutdoorSelect::OnTouchEnd(Ray ray, Vec3 screenPos) {
    auto hit = InputManager::Instance().ThingUnder({screenPos.x, screenPos.y});
    // Both can be null, after a drag or a tap on bare ground, hence the test of hit. A tap on bare
    // ground brings the object in hand there; after a drag noHitObject is false, so it stays where
    // it was dragged.
    if (hit && hit == touchBeginObj)
        SwitchToTapped(hit);
    else if (targetCtrl && noHitObject && !hit)
        MoveThingToRayHit(ray);
    // Checked anew, because SwitchToTapped may have emptied or filled the hand.
    if (targetCtrl) SnapToCell();
    ShowMoveBar();
    touchBeginObj = nullptr;
    EndTouch();
    if (!targetCtrl) ExitUnlessButtonMode(); // otherwise the player couldn't leave a state that has no exit button
    return InputResult::Override;
}

// ---- putting the object down

// Puts the object back at the position that the server knows.
static void PutBack(const PlaceableKind& kind, OutdoorGridObjectController& thing) {
    thing.Placement.SetGridPos(thing.Placement.OriginPos);
    thing.Placement.SetDirection(thing.Placement.OriginDir);
    thing.EndPlacing();
    kind.OnPutBack(thing);
}

// Waits for the response to the request that was just sent. If the server refused, puts the object back.
static void PutBackIfRefused(const PlaceableKind* kind, int64_t no) {
    // Captures the number instead of the object or the state, since either may be gone when the
    // responses arrive. An object that has been picked up again is left to that later touch.
    NetworkManager::Instance().RunAfterResponses([kind, no] {
        auto thing = kind->Find(no);
        if (!thing || thing->IsHeld()) return;
        auto& place = thing->Placement;
        // Compares positions instead of reading a result. If a move from (4, 7) to (6, 7) is
        // refused, GridPos is (6, 7) but OriginPos is still (4, 7), so the object returns there.
        // After a refused storing the positions agree, and Loaded being false is what reveals it.
        if (thing->Loaded && place.GridPos == place.OriginPos && place.Direction == place.OriginDir) return;
        thing->Relocate(place.OriginPos, place.OriginDir);
        thing->Spawn();
        kind->OnPutBack(*thing);
    });
}

// Sends the move if the object fits, otherwise puts it back. targetInstance is still read after
// PutDown, so it has to outlast the hand.
void UIStatePlaceOutdoorSelect::SetPlaceProp() {
    if (!targetCtrl) return;
    SnapToCell(); // something may have got in the way since the object was dropped
    if (!isPlaceable) return ResetPlaceProp();
    PutDown();
    kind->SendMove(targetInstance.No, Spot());
    PutBackIfRefused(kind, targetInstance.No);
    HideMoveSupport();
}

// May be called with an empty hand. PutBack has to precede LetGo, after which GetTargetCtrl no
// longer returns the object.
void UIStatePlaceOutdoorSelect::ResetPlaceProp() {
    if (auto thing = GetTargetCtrl()) PutBack(*kind, *thing);
    LetGo();
    HideMoveSupport();
}

void UIStatePlaceOutdoorSelect::ExitUnlessButtonMode() {
    noHitObject = false;
    if (!placeButtonMode) UIManager::Instance().ChangeToBasicState();
}

// Ends the state even if the object didn't fit and was put back.
void UIStatePlaceOutdoorSelect::OkPlace() {
    SetPlaceProp();
    ExitUnlessButtonMode();
}

void UIStatePlaceOutdoorSelect::CancelPlace() {
    ResetPlaceProp();
    ExitUnlessButtonMode();
}

// ---- storing and removing

void UIStatePlaceOutdoorSelect::RetrievalProp() {
    // This reference keeps the object reachable for Despawn and OnStoring after ResetPlaceProp has
    // emptied the hand.
    auto thing = GetTargetCtrl();
    if (!thing || !kind->CanStore(targetInstance.No)) return ShowMoveBar();
    if (auto alert = kind->WhyNotStore(targetInstance.No); !alert.empty()) {
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, alert);
        return ShowMoveBar();
    }
    // Must happen while the object is in hand, because SelectMovingProp does nothing otherwise.
    SelectMovingProp(false);
    ResetPlaceProp();
    kind->SendStore(targetInstance.No);
    PutBackIfRefused(kind, targetInstance.No);
    thing->Despawn(); // the object disappears at once, but its manager keeps it until the response arrives
    kind->OnStoring(*thing);
    ExitUnlessButtonMode();
}

// If the player answers Yes, the object is put back, and stays at its old place until the response removes it.
void UIStatePlaceOutdoorSelect::AskAboutTarget(std::string title, std::string question, Action<> onYes, bool destroys) {
    auto ask = destroys ? MessageWidget::AskToDestroy : MessageWidget::Ask;
    ask(title, question, [self = Ptr(this), asked = targetInstance, onYes](MessageWidget::Result answer) {
        // The answer may come after the state has ended or, in button mode, after another object
        // was picked up. It is then ignored, so that it can't hit the wrong object.
        if (!self || self->Invalid || !self->targetCtrl || self->targetInstance != asked) return;
        if (answer != MessageWidget::Result::Yes) return self->ShowMoveBar();
        self->SelectMovingProp(false);
        onYes();
        self->CancelPlace();
    });
}

void UIStatePlaceOutdoorSelect::RetrievalPropsByID() {
    // Applies to the objects that share targetRefId, not just to the one in hand. The catalogue
    // entry is built merely to get the name for the question.
    if (!targetCtrl || !kind->CanStoreAll()) return ShowMoveBar();
    PropInfoData entry;
    entry.idType = targetInstance.Type;
    entry.refId = targetRefId;
    auto question = StringUtil::GetUIString("RemoveProp_Artifact_Msg") + CatalogueCard(entry, /*moving=*/false).name;
    AskAboutTarget("", question, [kind = kind, refId = targetRefId] { kind->SendStoreAll(refId); });
}

void UIStatePlaceOutdoorSelect::RemoveRanchOrFactoryOrFarm() {
    // An empty prefix means that this kind can't be removed this way. Otherwise the prefix selects
    // both texts, by adding _Title and _Msg.
    auto texts = targetCtrl ? kind->RemovalTextPrefix() : "";
    if (texts.empty()) return;
    AskAboutTarget(
        StringUtil::GetUIString(texts + "_Title"), StringUtil::GetUIString(texts + "_Msg"),
        [kind = kind, no = targetInstance.No, refId = targetRefId] { kind->SendRemove(no, refId); },
        /*destroys=*/true);
}

// ---- moving objects to another area

void UIStatePlaceOutdoorSelect::SelectMovingProp(bool active) {
    if (!targetCtrl) return;
    // Records the area where the object stands now, which ShowMovingProps later compares with the
    // current one.
    if (active)
        MovingProps().InsertMovingData(targetInstance, DataManager::Instance().Town->TownRefID, targetRefId);
    else
        MovingProps().RemoveMovingData(targetInstance);
    GetTargetCtrl()->MovingPropSign(active);
}

void UIStatePlaceOutdoorSelect::ShowMovingProps(bool active) {
    for (auto& [id, moving] : MovingProps().Infos) {
        auto kind = PlaceableKind::Of(id.Type);
        auto thing = kind && kind->traits.canChangeArea ? kind->Find(id.No) : nullptr;
        // Marks made in other areas stay in the list but get no sign here: one with TownRef 3 is
        // skipped while TownRefID is 5.
        if (thing && moving->TownRef == DataManager::Instance().Town->TownRefID) thing->MovingPropSign(active);
    }
    for (auto kind : PlaceableKind::All()) kind->OnEditMode(active);
}
