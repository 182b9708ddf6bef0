/*
 * Runs the player's work on trees. Shaking and cutting send one request for all targets, keep the
 * returned changes in unshownChanges, and apply those of a tree when the work on it ends; Leave
 * applies the rest. Replacing cuts first and sends its request afterwards, while watering sends
 * its request when the animation calls back. The player can leave at any of these points, so the
 * callbacks are bound to the state or handle its absence themselves.
 */
#include "ui/states/working/tree_work_states.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/states/work/character_state_farm_work.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "engine/render/camera.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/math_functions.h"
#include "jobs/production/tree_jobs.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/lookup.h"
#include "requests/production/tree_requests.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_manager.h"
#include "state/production/tree_data.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "ui/states/working/work_steps.h"
#include "world/grid/grid_system.h"
#include "world/production/trees/tree_manager.h"

static constexpr float ReachOfTree = 1.5f, ReachOfAxe = 1.2f;

// The checks below use the result without testing it for null, because they are called only for
// objects for which FindController has found a tree.
static Ref<TreeController> TreeOf(Ptr<SceneObject> thing) {
    return TreeManager::Instance().Find(InputTarget::Of(thing).ID());
}

static void TakeAxe() {
    CharacterHelper::PutToolInHand(StateSteps::PlayersCharacter(), GameConfig::Contents::ItemRefID_Ax);
}

static void EndTreeWork() { UIManager::Instance().ChangeToBasicState(); }

// ---- tree by tree

Ref<ObjectController> TreeWorkState::FindController(Ptr<SceneObject> thing) const { return TreeOf(thing); }

// The list may be null, for example if Leave runs before a response has set unshownChanges.
static void ApplyNow(List<Ref<Orvo::TreeChangeBase>> changes) {
    if (changes && GameManager->IsTownActive()) JobHelper::Run(Jobs::ApplyTreeChange(changes));
}

template<class Ack> Action<Ref<Ack>> TreeWorkState::WalkOnResponse() {
    return WithTimeout(End(), [state = Ptr(this)](Ref<Ack> ack) {
        // This test must come first: the code below uses the state, and EndTreeWork would end
        // whatever the player has moved on to.
        if (!state || state->Invalid) return ApplyNow(ack->TreeChangeList);
        if (ack->Result != Orvo::TreeResult::Success) return EndTreeWork();
        state->unshownChanges = ack->TreeChangeList;
        state->StartWalking();
    });
}

// Walks to the front left of the tree, as the camera sees it, where the crown doesn't hide the player. If something is
// there, the player approaches the tree directly.
static void WalkToTree(
    Ptr<CharacterBase> player, Ptr<SceneObject> tree, float reach, Action<> work, Action<> onCancel) {
    // The camera's rotation turns "left and towards the viewer" into a world direction. Dropping y
    // before normalizing keeps the offset level and exactly `reach` long, however steeply the
    // camera looks down. With an unrotated camera and a reach of 1.5, the point lies about 1.06 to
    // the left and 1.06 in front of the trunk.
    Vec3 trunk = tree->WorldPosition(), leftBefore = Camera::Main()->object->WorldRotation() * Vec3{-1, 0, -1};
    Vec3 inSight = trunk + Normalized({leftBefore.x, 0, leftBefore.z}) * reach;
    auto cell = MathFunctions::GetGridPosByPhysicPos(/*isOutdoor=*/true, inSight);
    bool isFree = GridSystem::Instance().IsWalkable(/*outdoor=*/true, cell.gridX, cell.gridY);
    // The visible spot already includes the reach, so the player walks right up to it. The trunk
    // is approached only to within `reach`.
    player->MoveTo(isFree ? inSight : trunk, isFree ? 0 : reach, std::move(work), std::move(onCancel),
        ReleasePropOptions::MandatoryRelease);
}

template<class Work> void TreeWorkState::WalkAndWork(TargetSelection target, float stopDistance) {
    auto player = StateSteps::PlayersCharacter();
    auto tree = As<TreeController>(target.controller);
    // Every outcome leads here: the work state receives this action, and a failed state change or
    // a cancelled walk calls it directly. Otherwise one unreachable tree would leave playerIdle
    // false and stop the whole round.
    auto finish = WhileCurrent([self = Ptr(this), tree] {
        self->FinishTarget(tree);
        self->ApplyData(tree->ID().No);
    });
    auto work = WhileCurrent([=] { player->ChangeState(New<Work>(tree, finish), /*onFail=*/finish); });
    WalkToTree(player, target.gameObject, stopDistance, work, /*onCancel=*/finish);
}

// The number is read from whichever part is set. A change with neither part concerns no tree, so
// it waits in unshownChanges until Leave.
static bool Concerns(const Orvo::TreeChangeBase& change, int64_t treeNo) {
    if (change.TreeChangeRemove) return change.TreeChangeRemove->TreeNo == treeNo;
    return change.TreeChangeState && change.TreeChangeState->TreeNo == treeNo;
}

// Splits the list and stores the remainder, so that no change is applied twice. If trees 4 and 7
// have changed, finishing 4 applies its change and leaves that of 7 for later.
void TreeWorkState::ApplyData(int64_t treeNo) {
    auto own = New<TreeChanges>(), others = New<TreeChanges>();
    for (auto& change : OrEmpty(unshownChanges)) (Concerns(*change, treeNo) ? own : others).push_back(change);
    unshownChanges = others;
    ApplyNow(own);
}

// Trees the player didn't reach must still show what the server has already changed. If the
// response arrives after this, WalkOnResponse applies it instead.
void TreeWorkState::Leave() {
    SequentialWorkState::Leave();
    ApplyNow(unshownChanges);
}

// ---- shaking

bool UIStateTreeHarvest::OnCheckTarget(Ptr<SceneObject> thing) const {
    return TreeOf(thing)->Data->State() == TreeData::TreeState::HasFruit;
}

WorkStateBase::Yield UIStateTreeHarvest::OnCheckStorage(Ptr<SceneObject> thing) const {
    return {Blueprint::StuffType::Silo, TreeOf(thing)->Data->TreeRef->Quantity};
}

// Reserves the space that HasRoomFor counts for the next tree. With 5 free places and 3 fruits per
// tree, the first tree fits, but the second would need 6.
void UIStateTreeHarvest::OnAddTarget(Ptr<SceneObject> thing) {
    auto row = TreeOf(thing)->Data->TreeRef;
    GetAssetBasket()->AddSiloItem(row->FruitID, row->Quantity);
}

// Unlike the base version, this doesn't start the walk. playerIdle stays false until a successful
// response calls StartWalking.
void UIStateTreeHarvest::BeginWork() {
    NetworkHelper::SendTreePickFruit(TargetNumbers())->Then(WalkOnResponse<Orvo::TreeFruitCollectAck>());
}

void UIStateTreeHarvest::TryToNextTarget(TargetSelection target) {
    WalkAndWork<CharacterStateShakeTree>(target, ReachOfTree);
}

// ---- cutting

bool UIStateTreeCut::OnCheckTarget(Ptr<SceneObject> thing) const { return TreeOf(thing)->Data->IsWilted(); }

void UIStateTreeCut::BeginWork() {
    NetworkHelper::SendTreeRemove(TargetNumbers())->Then(WalkOnResponse<Orvo::TreeRemoveAck>());
}

void UIStateTreeCut::TryToNextTarget(TargetSelection target) {
    TakeAxe();
    WalkAndWork<CharacterStateAxCut>(target, ReachOfAxe);
}

// ---- replacing

UIStateTreePlant::UIStateTreePlant(Ref<TreeController> tree) : UIStateBase(UIState::TreePlant), treeCtrl(tree) {}

UIStateTreePlant::~UIStateTreePlant() = default;

// Replaces the dead tree. If the server refuses, the dead tree is shown again.
static void Revive(Ref<TreeData> tree) {
    // The dead tree disappears before the server has answered, so the response has to put a tree
    // back in either case.
    TreeManager::Instance().Despawn(tree->ID);
    NetworkHelper::SendTreeRevive(tree->ID, tree->TreeRef->ID)->Then([tree] {
        if (At(DataManager::Instance().Trees, tree->ID) != tree) return; // the player has left the town
        // The response itself isn't read. The state of the tree's data tells whether the tree was
        // revived.
        if (tree->IsWilted())
            TreeManager::Instance().Show(tree);
        else
            TreeManager::Instance().Plant(tree);
    });
}

void UIStateTreePlant::Enter() {
    UIStateBase::Enter();
    UndoOnLeave(WorkSteps::ZoomRestorer());
    UndoOnLeave(WorkSteps::PutToolAway);
    TakeAxe();
    WorkSteps::LookAtWork(treeCtrl->GetSceneObject());

    auto player = StateSteps::PlayersCharacter();
    // Not wrapped in WhileCurrent, because the cut tree needs handling even if the state has been
    // left. The hostage tells the two cases apart.
    Action<> afterCut = [tree = treeCtrl, hostage = GetUIStateHostage()] {
        if (!hostage) { // the player has moved on to something else, so the tree isn't replaced
            tree->ChangeTreeState();
            return;
        }
        Revive(tree->Data);
        // The state ends without waiting for the response. Revive has captured the tree's data and
        // not this state, so its callback can still run.
        EndTreeWork();
    };
    // If the state is left during the walk, the cut doesn't start.
    auto cut = WhileCurrent([=, tree = treeCtrl] { player->ChangeState(New<CharacterStateAxCut>(tree, afterCut)); });
    player->MoveTo(treeCtrl->GetSceneObject()->WorldPosition(), ReachOfTree, cut, WhileCurrent(EndTreeWork),
        ReleasePropOptions::None, MoveToOptions::FastMove);
}

// ---- watering

UIStateTreeWater::UIStateTreeWater(Ref<TreeController> tree) : UIStateBase(UIState::TreeWater), treeCtrl(tree) {}

UIStateTreeWater::~UIStateTreeWater() = default;

void UIStateTreeWater::SendWatering() {
    auto tree = treeCtrl;
    tree->SetHelpCueFrozen(true);
    Vec3 place = tree->GetSceneObject()->WorldPosition();
    auto end = WhileCurrent(EndTreeWork);
    Action<std::string> onResponse = WithTimeout(/*onTimeout=*/end, [=](std::string result) {
        // On success the cue isn't unfrozen here, and the state lasts until PlayHelpingFX calls
        // `end`.
        if (result == "Success") return tree->PlayHelpingFX(end);
        tree->SetHelpCueFrozen(false);
        end();
    });
    NetworkHelper::SendTreeFruitWater(tree->Data->ID, place)->Then(onResponse);
}

void UIStateTreeWater::Enter() {
    LCon::Log("UIStateTreeWater.Enter");
    UndoOnLeave([] { LCon::Log("UIStateTreeWater.Leave"); });
    UIStateBase::Enter();
    StateSteps::HideHudAndDialog();
    StateSteps::ResetRangeEvents();
    UIManager::Instance().DeselectObject();
    UndoOnLeave(WorkSteps::ZoomRestorer());
    WorkSteps::LookAtWork(treeCtrl->GetSceneObject());

    // The hostage covers only the walk. This action guards itself, so leaving during the animation
    // sends no request.
    auto send = WhileCurrent([self = Ptr(this)] { self->SendWatering(); });
    WorkSteps::WalkOrWarpTo(treeCtrl->GetSceneObject(), ReachOfTree, GetUIStateHostage(), [tree = treeCtrl, send] {
        StateSteps::PlayersCharacter()->ChangeState(New<CharacterStateWateringTree>(tree, send), /*reset=*/true);
    });
}

// The owner may cut the tree while it is still being watered.
void UIStateTreeWater::Update() {
    if (!treeCtrl->Loaded) EndTreeWork();
}
