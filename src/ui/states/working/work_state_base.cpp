/*
 * Collects targets below the player's tool and holds them until their work is done. An object that
 * passes the checks is locked, listed and handed to OnAddTarget, which can book it in the basket
 * that later checks count in. TryAllTargets closes the selection by setting hasBegun, and then
 * calls BeginWork or ends the state. Removing a target and leaving the state both lead to Release,
 * which is put off while a response is awaited.
 */
#include "ui/states/working/work_state_base.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "net/network_manager.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "state/avatar/storage_data.h"
#include "state/changes/asset_basket_data.h"
#include "state/data_helper.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/messages.h"
#include "world/effects/select_vfx.h"
#include "world/objects/identity.h"
#include "world/objects/object_controller.h"
#include <algorithm>

WorkStateBase::WorkStateBase(UIState id, Ptr<SceneObject> firstTarget)
    : UIStateBase(id), firstTarget(firstTarget), assetBasket(New<AssetBasketData>()) {}

WorkStateBase::~WorkStateBase() = default;

void WorkStateBase::Enter() { // doesn't call the base, because the reach of touches stays the same
    StateSteps::ShowOnlyTopHud();
}

void WorkStateBase::Leave() {
    // The list is emptied first, so an OnRelease override no longer finds these targets in it.
    ReleaseAfterResponses(std::exchange(multiTargets, {}));
    UIStateBase::Leave();
}

InstanceID WorkStateBase::IdOfThing(Ptr<SceneObject> thing) {
    auto identity = thing ? thing->Get<Identity>() : nullptr;
    return identity ? identity->ID() : InstanceID::InvalidID;
}

// ---- choosing targets

bool WorkStateBase::IsRightKind(Ptr<SceneObject> thing) const { return bool(FindController(thing)); }

void WorkStateBase::OnDraggedOver(Ptr<SceneObject> thing) {
    (thing == firstTarget ? hasPassedFirst : hasPassedOthers) = true;
}

bool WorkStateBase::CanMultiTargetCandidate(Ptr<SceneObject> target) const {
    // While the first target is waiting, it is the only candidate. Adding it clears firstTarget
    // and opens the selection to others.
    if (!CanAddTargets() || (firstTarget && target != firstTarget)) return false;
    auto controller = FindController(target);
    if (!controller || controller->IsLocked()) return false;
    return !std::ranges::count(multiTargets, controller, &TargetSelection::controller) && OnCheckTarget(target);
}

bool WorkStateBase::HasStuffOrAsk(Ptr<SceneObject> thing, int32_t stuffRefID, PaymentQuestion ask) {
    int32_t stock = DataHelper::GetStorage(Row<Blueprint::Stuff>(stuffRefID)->Type)->FindItemByRefID(stuffRefID);
    // The basket may hold costs as negative counts: with a stock of 2 and two targets that cost
    // one each, 2 - 2 = 0 refuses a third.
    if (stock + assetBasket->GetItemCount(stuffRefID) > 0) return true;
    if (!multiTargets.empty()) return false;

    auto goOnWith = [self = Ptr(this)](Ptr<SceneObject> paidFor) {
        // Agreeing passes the object, and cancelling passes null, which adds nothing, so
        // TryAllTargets ends the state. The lock must be cleared first, because TryAllTargets
        // returns while it is set.
        return self->WhileCurrent([=] {
            self->isSelectLock = false;
            self->TryToUpdateMultiTargetSelection(paidFor);
            self->TryAllTargets();
        });
    };
    // Without this lock, letting go of the tool would end the state while the question is still
    // open.
    isSelectLock = true;
    UIManager::Instance().DeselectObject();
    ask(goOnWith(thing), goOnWith(nullptr));
    return false;
}

bool WorkStateBase::HasRoomFor(Yield yield) const {
    using enum Blueprint::StuffType;
    if (yield.storageType == Undefined) return true;
    auto store = DataHelper::GetStorage(yield.storageType);
    int32_t reserved = yield.storageType == Silo ? assetBasket->GetSiloItemCount() : assetBasket->GetBarnItemCount();
    // A yield that fills the store exactly still fits: 95 stored, 3 reserved and 2 more make 100
    // of 100.
    return store->TotalCount() + reserved + yield.count <= store->Capacity();
}

bool WorkStateBase::MultiTargetEnoughStorage(Ptr<SceneObject> target) {
    Yield yield = OnCheckStorage(target);
    if (HasRoomFor(yield)) return true;
    // With no targets yet, this ends the state, so the message is pushed only afterwards.
    TryAllTargets();
    JobHelper::PushUI(/*viaJob=*/false, [type = yield.storageType] { Screens::StorageFull(type); });
    return false;
}

// ---- the targets

bool WorkStateBase::TryToUpdateMultiTargetSelection(Ptr<SceneObject> target) {
    auto controller = GameManager->IsTownActive() && target ? FindController(target) : nullptr;
    if (!controller) return false;
    if (UIManager::Instance().IsAllowSelectedFX(target)) SceneHelper::SelectVFX::Play(target, /*multiSelect=*/true);
    if (target == firstTarget) firstTarget = nullptr;
    controller->TryLock();
    multiTargets.push_back({target, controller});
    // Called last, so that an override already finds the target locked and in Targets().
    OnAddTarget(target);
    return true;
}

List<int32_t> WorkStateBase::TargetNumbers() const {
    auto numbers = New<List<int32_t>>();
    for (auto& target : multiTargets) numbers.push_back(int32_t(target.controller->ID().No));
    return numbers;
}

bool WorkStateBase::RemoveFromMultiTargetSelection(Ref<ObjectController> controller) {
    auto entry = std::ranges::find(multiTargets, controller, &TargetSelection::controller);
    if (entry == multiTargets.end()) return false;
    // Copied, because erasing makes the entry invalid.
    TargetSelection target = *entry;
    multiTargets.erase(entry);
    ReleaseAfterResponses({target});
    return true;
}

void WorkStateBase::ReleaseAfterResponses(std::vector<TargetSelection> targets) {
    Action<> release = [SELF, targets] {
        for (auto& target : targets) Release(target);
    };
    auto& network = NetworkManager::Instance();
    // Before the work has begun, an abandoned selection is unlocked at once, even if some other
    // response is awaited.
    if (hasBegun && network.Client(TSocketType::TS).IsAwaitingResponse())
        network.RunAfterResponses(release);
    else
        release();
}

void WorkStateBase::Release(const TargetSelection& target) {
    SceneHelper::SelectVFX::Stop(target.gameObject);
    target.controller->Unlock();
    OnRelease(target.controller);
}

// ---- the work

void WorkStateBase::TryAllTargets() {
    // The lock is tested first, so that hasBegun stays false while the player is asked; the answer
    // calls this again.
    if (isSelectLock || std::exchange(hasBegun, true)) return;
    // Loops over a copy, because removing a target erases it from multiTargets.
    for (auto targets = multiTargets; auto& target : targets)
        if (!target.gameObject) RemoveFromMultiTargetSelection(target.controller);
    if (!multiTargets.empty()) return BeginWork();
    // The alert appears below the first target, which is in the middle of the screen with the tools above it.
    constexpr Vec3 BelowIt{0, -240, 0};
    // The hint appears only if the finger passed over other objects of the right kind but missed
    // the marked one.
    if (firstTarget && hasPassedOthers && !hasPassedFirst)
        WidgetManager::Instance().Alert(BelowIt, AlertMessageType::Info, "Alert_BeginWithMarked");
    UIManager::Instance().ChangeToBasicState();
}

Action<> WorkStateBase::End() {
    return WhileCurrent([] { UIManager::Instance().ChangeToBasicState(); });
}

Action<> WorkStateBase::EndOnResponse() { return WithTimeout(End(), End()); }
