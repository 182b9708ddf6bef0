#include "ui/states/placement/ui_state_place_outdoor.h"
#include "core/audio/sound_manager.h"
#include "core/events/world_event_manager.h"
#include "core/resources/layer_def.h"
#include "features/quests/quest_manager.h"
#include "features/shops/currency/money_shop.h"
#include "foundation/math/math_functions.h"
#include "net/net_message_context.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/town/moving_prop_data.h"
#include "state/town/prop_manage_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/t_item.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "ui/states/placement/ui_state_place_outdoor_ready.h"
#include "world/grid/grid_system.h"

UIStatePlaceOutdoor::UIStatePlaceOutdoor(
    int32_t refId, IdentifierType targetType, Vec3 touchScreenPos, PlacePrice price, int64_t movingId)
    : OutdoorPlaceState(UIState::PlaceOutdoor), price(price), movingId(movingId) {
    kind = PlaceableKind::Of(targetType);
    targetRefId = refId;
    lastTargetDragPos = touchScreenPos;
}

void UIStatePlaceOutdoor::Enter() {
    OutdoorPlaceState::Enter();
    if (!kind) throw std::invalid_argument("objects of this type can't be placed");
    UndoOnLeave([self = Ptr(this)] { self->ClearObjects(); });
    UndoOnLeave([] { WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::TOWN_FIELDPROP_CHANGED); });
    isUnusedDeco = kind->StoredCount(targetRefId) > 0;
    CreatePlaceTarget(CalcStartPos());
    if (kind->StandsOnLand()) {
        OpenOccupantTextureUntilLeft();
        ShowRegionGrids();
    }
}

GridPos UIStatePlaceOutdoor::CalcStartPos() const {
    Ray ray = GUIUtil::UIScreenPointToRay(GUIUtil::ScreenPointToUIScreen({lastTargetDragPos.x, lastTargetDragPos.y}));
    Vec3 point = PointUnder(ray, LayerDef::maskForGround).value_or(Vec3{});
    return {int(point.x), int(point.z)};
}

void UIStatePlaceOutdoor::CreatePlaceTarget(GridPos cell) {
    ClearObjects();
    UpdatePrice();
    TakeInHand(kind->SpawnPreview(targetRefId, cell));
    MoveThingIntoView();
    fittingPlaces = kind->ShowWhereItFits(targetRefId);
}

void UIStatePlaceOutdoor::ClearObjects() {
    LetGo();
    kind->DespawnPreview();
    for (auto& overlay : std::exchange(fittingPlaces, {})) Destroy(overlay);
}

void UIStatePlaceOutdoor::ShowMoveBar() {
    if (!targetCtrl) return ShowMoveOutdoor({.isWaiting = true});
    ShowMoveOutdoor({.hasPlaced = HasPlaced(),
        .rotate = kind->CanTurn(targetRefId),
        .isPlaceable = isPlaceable,
        .isPriceCrystal = price.crystal > 0,
        .price = price.Money(),
        .obstacleText = kind->ObstacleText()});
}

// ---- touches

InputResult UIStatePlaceOutdoor::OnTouchBegin(Ptr<SceneObject>, Ray, Vec3 screenPos) {
    BeginTouch(screenPos);
    return InputResult::Override;
}

InputResult UIStatePlaceOutdoor::OnTouchMove(Ray ray, Vec3 screenPos) {
    if (!IsDragging()) return InputResult::Override;
    noHitObject = false;
    if (dragWorld) {
        if (!UIManager::Instance().IsTutorialMode()) PanCamera(screenPos);
    } else if (targetCtrl) {
        lastTargetDragPos = screenPos;
        if (MoveThingToRayHit(ray)) {
            needUpdate = !UIManager::Instance().HasTutorial();
            isAutoPlaceState = false;
            ShowMoveBar();
        }
    }
    return InputResult::Override;
}

InputResult UIStatePlaceOutdoor::OnTouchEnd(Ray ray, Vec3) {
    if (targetCtrl) {
        bool isTapBeside = noHitObject && !isAutoPlaceState;
        if (isTapBeside) MoveThingToRayHit(ray);
        Drop();
    }
    ShowMoveBar();
    EndTouch();
    return InputResult::Override;
}

void UIStatePlaceOutdoor::Drop() {
    SnapToCell();
    SetSeriesDirection(posData.GridPos);
    auto& ui = UIManager::Instance();
    if (!isPlaceable && ui.IsTutorialMode() && ui.GetTutorialWhitelist().context == "T_BuyChicken")
        SetForcePlaceablePos();
    if (!std::exchange(playDropSound, true) && kind->traits.hasDropSound)
        SoundManager::Instance().PlayPosition(-1, "3D-Object-Drop", 0.8f, /*loop=*/false, targetObj->WorldPosition());
}

void UIStatePlaceOutdoor::SetSeriesDirection(GridPos cell) {
    using enum Blueprint::Direction;
    if (cell.gridX < lastGridPos.gridX)
        autoPlaceDir = East;
    else if (cell.gridY > lastGridPos.gridY)
        autoPlaceDir = South;
    else if (cell.gridY < lastGridPos.gridY)
        autoPlaceDir = North;
    else if (cell.gridX > lastGridPos.gridX)
        autoPlaceDir = West;
}

void UIStatePlaceOutdoor::SetForcePlaceablePos() {
    auto cell = kind->FirstPlaceThatFits(targetRefId);
    if (!cell) return;
    posData.SetGridPos(*cell);
    SnapToCell();
}

// ---- confirming

void UIStatePlaceOutdoor::OkPlace() {
    noHitObject = false;
    if (!targetCtrl) return;
    UpdatePos(); // something may have got in the way since the object was dropped
    const PlacePrice shownPrice = price;
    UpdatePrice();
    if (!isPlaceable || price != shownPrice) return ShowMoveBar();
    if (!CanPayOrOpenShop()) return;
    isAutoPlaceState = kind->ComesInSeries(targetRefId);
    if (isAutoPlaceState)
        SetPlaceProp([self = Ptr(this)] { self->SetAutoNextPlace(); });
    else
        SetPlaceProp([self = Ptr(this)] { self->SucceedPlace(); });
}

// Sets the price to that in the catalogue. It may rise while the object is in hand: a late response may have used up the
// last one in storage, or added a ranch, after which the next ranch costs more.
void UIStatePlaceOutdoor::UpdatePrice() {
    if (movingId != 0) return;
    PropInfoData entry;
    entry.idType = kind->traits.type;
    entry.refId = targetRefId;
    CatalogueCard card(entry, /*moving=*/false);
    if (card.CanPlace()) price = card.Price();
}

// Returns false if the player can't pay, and shows where to get the money.
bool UIStatePlaceOutdoor::CanPayOrOpenShop() {
    TItem money = price.Money();
    if (money.PlayerHasEnough()) return true;
    ShowMoneyShop(
        money.type, GOAction<>::New(GetUIStateHostage())->OnLive([self = Ptr(this)] { self->CancelPlace(); }));
    return false;
}

// Returns the main quest's step if it asks for such objects. Once the player has placed enough of them, the series
// ends, so that the player can see what comes next.
static std::pair<int32_t, int32_t> QuestStepFor(IdentifierType kind) {
    auto quest = QuestManager::Instance().MainQuestData;
    bool asks =
        quest && quest->IsOpened() && quest->GetActionData(quest->currentActionId).strAction == Name(kind) + "Possess";
    return asks ? std::pair(quest->refId, quest->currentActionId) : std::pair(0, 0);
}

// Prevents the player from placing something else there before the new object arrives. If the response is lost, the town
// is loaded again, which also frees the cells.
static void ReserveCellsUntilResponse(NetMessageContext& request, GridRect cells) {
    GridSystem::Instance().SetOccupied(/*outdoor=*/true, cells, GridOccupants::Reserved);
    request.Then([cells] { GridSystem::Instance().UnsetOccupied(/*outdoor=*/true, cells, GridOccupants::Reserved); });
}

// Unmarks a thing that is on its way to this area, otherwise the catalogue would offer it again before the response has
// arrived, instead of the next one of its kind. If the server refuses, marks it again.
static void UnmarkUnlessRefused(InstanceID id, NetMessageContext& request) {
    auto marks = DataManager::Instance().GameSession->MovingProps;
    auto moving = marks->FindMovingPropInfo(id);
    if (!moving) return;
    marks->RemoveMovingData(id);
    request.OnFailure([=] { marks->InsertMovingData(id, moving->TownRef, moving->RefID); });
}

void UIStatePlaceOutdoor::SetPlaceProp(Action<> followUp) {
    lastGridPos = posData.GridPos;
    questStep = QuestStepFor(kind->traits.type);
    PutDown();
    if (!kind->KeepsPreview()) kind->DespawnPreview();

    Action<> onResponse = WithTimeout(/*onTimeout=*/[self = Ptr(this)] { self->ShowMoveBar(); }, followUp);
    auto purchase = movingId > 0 ? nullptr : kind->SendPurchase(targetRefId);
    if (purchase) purchase->OnFailure(GetUIStateHostage(), [] { UIManager::Instance().ChangeToBasicState(); });
    // Doesn't wait for the purchase's response, because the player may have left this state by then.
    auto sent = movingId > 0 ? kind->SendMove(movingId, Spot()) : kind->SendAdd(targetRefId, Spot());
    if (!sent) return CancelPlace();
    if (purchase) sent->OnCatch("UnderflowMaterial", [] {}); // the purchase has failed, which already shows a warning
    if (movingId > 0) UnmarkUnlessRefused({kind->traits.type, movingId}, *sent);
    if (kind->StandsOnLand()) ReserveCellsUntilResponse(*sent, posData.Cells());
    sent->Then(GetUIStateHostage(), onResponse);
}

void UIStatePlaceOutdoor::SucceedPlace() {
    auto& ui = UIManager::Instance();
    if (!ui.IsTutorialMode()) return CancelPlace();
    auto allowed = ui.GetTutorialWhitelist();
    --allowed.count;
    ui.SetTutorialWhitelist(allowed);
    bool teachesBuying =
        allowed.context == "T_BuyChicken" || allowed.context == "T_BuyFarm" || allowed.context == "T_BuyBakery";
    if (allowed.count > 0 || !teachesBuying) ui.ChangeToBasicState();
}

void UIStatePlaceOutdoor::SetAutoNextPlace() {
    if (!kind->AllowsAnother(targetRefId))
        return UIManager::Instance().IsTutorialMode() ? UIManager::Instance().ChangeToBasicState() : CancelPlace();
    if (movingId > 0 || (isUnusedDeco && kind->StoredCount(targetRefId) < 1)) return CancelPlace();
    if (questStep.first != 0 && questStep != QuestStepFor(kind->traits.type)) return CancelPlace();

    constexpr int Directions = 4;
    for (int turns = 0; kind->StandsOnLand() && turns < Directions && !FitsAt(FindAutoDirGrid()); ++turns)
        autoPlaceDir = MathFunctions::GetNextDirection(autoPlaceDir);
    CreatePlaceTarget(FindAutoDirGrid());
    KeepThingInView();
    ShowMoveBar();
}

bool UIStatePlaceOutdoor::FitsAt(GridPos cell) const {
    PlacementData there = posData;
    there.SetGridPos(cell);
    return kind->Fits(targetRefId, there.Cells());
}

GridPos UIStatePlaceOutdoor::FindAutoDirGrid() const {
    using enum Blueprint::Direction;
    auto [x, y] = posData.GridPos;
    if (!kind->StandsOnLand()) return kind->CellOfNext(targetRefId, posData.GridPos);
    switch (autoPlaceDir) {
    case South: return {x, y + posData.AreaSize->Height};
    case East: return {x - posData.AreaSize->Width, y};
    case North: return {x, y - posData.AreaSize->Height};
    case West: return {x + posData.AreaSize->Width, y};
    default: return {x, y};
    }
}

void UIStatePlaceOutdoor::CancelPlace() {
    KeepPlacedThingInView();
    UIManager::Instance().ChangeState(New<UIStatePlaceOutdoorReady>());
}
