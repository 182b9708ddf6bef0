/*
 * Applies changes to specialty makers in two passes over the same list: the first updates the
 * models, and the second brings the controllers, the specialty screen and the owner's alert in
 * line with them. The second pass reads the models back, so it has to come after the first.
 * Messages are told apart by which member of a change is set. Models exist for all areas, while a
 * controller exists only for a maker on screen.
 */
#include "jobs/production/specialty_jobs.h"
#include "core/locale/string_util.h"
#include "features/specialties/specialty_widget.h"
#include "jobs/changes/town_notice.h"
#include "jobs/town/construction_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/specialty.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/specialty_maker_data.h"
#include "ui/framework/widget_manager.h"
#include "world/production/factories/specialty_maker_manager.h"

namespace Jobs {
void ApplySpecialtyMaker() {
    SpecialtyMakerManager::Instance().ShowAll(DataManager::Instance().SpecialtyMakers);
    SpecialtyMakerManager::Instance().ChangeCtrlState();
}

Routine ApplySpecialtyMakerChange(List<Ref<Orvo::SpecialtyMakerChangeBase>> changes) {
    UpdateSpecialtyMakerData(changes);
    ApplySpecialtyMaker(changes);
    co_return;
}
CHANGE_JOB(SpecialtyMakerChangeBase, ApplySpecialtyMakerChange)
TOWN_NOTICE(SpecialtyMakerChangeNoti, SpecialtyMakerChangeList)

Routine ApplySpecialtyHandInfo(Ref<Orvo::AvatarSpecialtyMakerHandInfo> handInfo) {
    if (handInfo) DataManager::Instance().MyAvatar->MyHandInfo = handInfo;
    co_return;
}

// ---- the makers' data

// Returns null if the maker is unknown, or if `change` is null.
template<class Change> static Ref<SpecialtyMakerData> MakerOf(Ref<Change> change) {
    return change ? At(DataManager::Instance().SpecialtyMakers, change->SpecialtyMakerNo) : nullptr;
}

static void AddMakerModel(Ref<Orvo::SpecialtyMaker> record) {
    // An add for a known maker leaves that maker untouched. A new one starts without an accepted
    // hander, whatever its record says.
    if (MakerOf(record)) return;
    SetSpecialtyMakerData({record});
    if (auto maker = MakerOf(record)) maker->SetHanderAccept(false);
}

// Changes the maker's row only if the table has one for the new reference; otherwise the old row
// stays. The maker's current town is passed back in, so it doesn't change. A grade change still
// sets its product when the row is missing.
template<class Change> static void ApplyMakerRow(SpecialtyMakerData& maker, const Change& change) {
    if (Row<Blueprint::Specialty>(change.SpecialtyRef))
        maker.Set(change.SpecialtyMakerNo, change.SpecialtyRef, maker.TownRefID);
}

template<class Change> static void ApplyMakerProduct(SpecialtyMakerData& maker, const Change& change) {
    maker.SetProductRef(change.ProductRef);
    maker.SetProductCount(change.ProductCount);
    maker.SetFinishAt(change.FinishAt);
}

template<class Change> static void ApplyHander(SpecialtyMakerData& maker, const Change& change) {
    maker.SetHander(change.HanderInfo);
    maker.SetHanderAccept(change.HanderAccept);
}

// Add, move and remove are chosen by the message alone. The later branches also need a known
// maker, so a level change for an unknown maker matches nothing and is dropped.
static void UpdateMakerModel(const Orvo::SpecialtyMakerChangeBase& change) {
    if (auto add = change.SpecialtyMakerChangeAdd) {
        AddMakerModel(add->NewSpecialtyMaker);
    } else if (auto move = change.SpecialtyMakerChangeMove) {
        MoveModel(MakerOf(move), *move);
    } else if (auto remove = change.SpecialtyMakerChangeRemove) {
        DataManager::Instance().SpecialtyMakers.erase(remove->SpecialtyMakerNo);
    } else if (auto hand = change.SpecialtyMakerChangeHand; MakerOf(hand)) {
        // An offer replaces the hander but leaves the accepted flag alone; the state and confirm
        // messages carry that flag.
        MakerOf(hand)->SetHander(hand->HanderInfo);
    } else if (auto state = change.SpecialtyMakerChangeState; MakerOf(state)) {
        ApplyHander(*MakerOf(state), *state);
        ApplyMakerProduct(*MakerOf(state), *state);
    } else if (auto target = change.SpecialtyMakerChangeHanderTarget; MakerOf(target)) {
        MakerOf(target)->SetHanderTarget(target->HanderTarget);
    } else if (auto confirm = change.SpecialtyMakerChangeHanderConfirm; MakerOf(confirm)) {
        ApplyHander(*MakerOf(confirm), *confirm);
    } else if (auto level = change.SpecialtyMakerChangeLevel; MakerOf(level)) {
        ApplyMakerRow(*MakerOf(level), *level);
    } else if (auto grade = change.SpecialtyMakerChangeGrade; MakerOf(grade)) {
        ApplyMakerRow(*MakerOf(grade), *grade);
        // A grade change also brings a product, its amount and a finish time, which a level change
        // doesn't apply.
        ApplyMakerProduct(*MakerOf(grade), *grade);
    }
}

void UpdateSpecialtyMakerData(List<Ref<Orvo::SpecialtyMakerChangeBase>> changes) {
    for (auto& change : changes) UpdateMakerModel(*change);
}

// ---- the scene

template<class Change> static Ref<SpecialtyMakerController> MakerOnScreen(Ref<Change> change) {
    // Returns null for a null change and for a maker without a controller, such as one in another
    // area.
    return change ? SpecialtyMakerManager::Instance().Ctrls.GetOrNull(change->SpecialtyMakerNo) : nullptr;
}

static void UpdateHelperViews(SpecialtyMakerController& maker) {
    maker.UpdateHelperMarks();
    WidgetManager::Instance().TryWith<SpecialtyWidget>([&](auto screen) { screen->OnHelperChanged(maker.ID().No); });
}

// Tells the owner that a visitor has offered to lend a hand, unless the owner has already accepted that.
static void TellOwnerOfHand(const SpecialtyMakerData& maker) {
    // An ID of 0 means that nobody has offered. With ID 12, no acceptance and the player at home,
    // the hand is waiting; after acceptance, or in someone else's town, it isn't, and no alert is
    // shown.
    bool isWaiting = maker.HanderId() != 0 && !maker.HanderAccept && DataManager::Instance().IsInMyTown();
    if (isWaiting && !WidgetManager::Instance().IsActive(SpecialtyWidget::Id))
        WidgetManager::Instance().AlertWithString(
            AlertMessageType::Info, StringUtil::GetUIString("Specialty_Hand_Offered", maker.Hander->Name,
                                        L10N(maker.SpecialtyMakerRef)->ExtName));
}

static void ShowMakerChange(const Orvo::SpecialtyMakerChangeBase& change) {
    auto& makers = SpecialtyMakerManager::Instance();
    if (auto add = change.SpecialtyMakerChangeAdd) {
        makers.Show(MakerOf(add->NewSpecialtyMaker));
    } else if (auto moved = MakerOf(change.SpecialtyMakerChangeMove)) {
        // The test for this branch looks for the model and not for a controller, so a maker that
        // has no object yet also reaches Move and can come into view.
        makers.Move(moved);
    } else if (auto remove = change.SpecialtyMakerChangeRemove) {
        makers.Despawn(remove->SpecialtyMakerNo);
    } else if (auto helped = MakerOnScreen(change.SpecialtyMakerChangeHand)) {
        UpdateHelperViews(*helped);
        TellOwnerOfHand(*MakerOf(change.SpecialtyMakerChangeHand));
    } else if (auto restarted = MakerOnScreen(change.SpecialtyMakerChangeState)) {
        UpdateHelperViews(*restarted);
        restarted->ChangeProductState();
    } else if (auto targeted = MakerOnScreen(change.SpecialtyMakerChangeHanderTarget)) {
        UpdateHelperViews(*targeted);
    } else if (auto confirmed = MakerOnScreen(change.SpecialtyMakerChangeHanderConfirm)) {
        UpdateHelperViews(*confirmed);
    } else if (auto raised = MakerOnScreen(change.SpecialtyMakerChangeLevel)) {
        UpdateHelperViews(*raised);
        raised->UpgradeFx(/*forcePosition=*/false);
    } else if (auto rebuilt = MakerOnScreen(change.SpecialtyMakerChangeGrade)) {
        // A new grade replaces the scene object, so the old one has to go before Spawn builds the
        // next. A level change keeps the object and adds the effect to it.
        rebuilt->Despawn();
        rebuilt->Spawn();
        rebuilt->UpgradeFx(/*forcePosition=*/true);
    }
}

void ApplySpecialtyMaker(List<Ref<Orvo::SpecialtyMakerChangeBase>> changes) {
    for (auto& change : changes) ShowMakerChange(*change);
    // Runs once after the whole batch, when the controllers have been added, moved and removed.
    SpecialtyMakerManager::Instance().ChangeCtrlState();
}
}
