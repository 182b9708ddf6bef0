/*
 * Decides what a tapped building offers, and opens the matching screen or sends the matching
 * request. The Can... and Decide... functions only read the town's data and the grade tables,
 * while the others act on the UI, so a decision changes nothing but the action it is given. Both
 * sides start from the tap: its ID leads to the building's data, and its type and refID lead to
 * the present and the next grade. Select() is the one function here that locks a building, and it
 * does so before its request is sent.
 */
#include "actions/buildings/building_actions.h"
#include "actions/buildings/walk_in.h"
#include "features/buildings/building_popups.h"
#include "features/buildings/building_site.h"
#include "features/buildings/building_upgrade_widget.h"
#include "features/buildings/underconstruction_widget.h"
#include "features/level_up/level_lock_widget.h"
#include "features/quests/quest_manager.h"
#include "jobs/session/scene_helper.h"
#include "net/net_message_context.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/warp_context.h"
#include "state/town/building_data.h"
#include "state/town/building_grade.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/building_manager.h"
#include "world/construction/construction_sounds.h"
#include "world/effects/select_vfx.h"
#include "world/objects/identity.h"

namespace BuildingActions {
// The callers here test the result for null before they use it.
static Ref<BuildingData> ModelOf(const InputTarget& tap) { return At(DataManager::Instance().Buildings, tap.ID()); }

// Data that isn't a Construction counts as finished, because the cast then gives null. The same
// goes for an empty reference, so this function can't tell whether the building exists.
static bool IsUnfinished(const Ref<BuildingData>& building) {
    auto* progress = dynamic_cast<const Construction*>(building.get());
    return progress && progress->IsUnfinished();
}

static std::optional<BuildingGrade> PresentGrade(const InputTarget& tap) {
    return BuildingGrade::Of(tap.idType(), tap.identity->refID);
}

static std::optional<BuildingGrade> NextGrade(const InputTarget& tap) {
    return BuildingGrade::NextOf(tap.idType(), tap.identity->refID);
}

// A building without a grade counts as intact.
static bool IsBroken(const InputTarget& tap) {
    auto grade = PresentGrade(tap);
    return grade && grade->isBroken;
}

// The null test has to stay first, since the later tests use the building. Entering and upgrading
// both build on this function, so a change here affects both.
static bool IsInUse(const InputTarget& tap) {
    auto building = ModelOf(tap);
    return building && !building->IsLocked() && !IsUnfinished(building) && !IsBroken(tap);
}

void PlayTouchVFX(const Tap& tap) {
    UIManager::Instance().DeselectObject();
    SceneHelper::SelectVFX::PlayOnce(tap.target());
}

// ---- entering

bool CanBeEntered(const InputTarget& tap) {
    if (DataManager::Instance().Town->IsNpcTown()) return false;
    auto ctrl = BuildingManager::Instance().Ctrls.GetOrNull(tap.ID());
    return ctrl && ctrl->HasRoom() && IsInUse(tap);
}

void WalkInAndVisit(const Tap& tap) {
    // Captures the ID by value, so the callback doesn't depend on the tap still existing when it
    // runs.
    WalkIn(tap.inputTarget, [building = tap.inputTarget.ID()] { SceneHelper::VisitBuilding(building, nullptr); });
}

// ---- upgrading

bool CanBeUpgraded(const InputTarget& tap) {
    // The optional counts as true if there is a next grade, so a building at its highest grade
    // isn't offered an upgrade.
    return DataManager::Instance().IsInMyTown() && IsInUse(tap) && NextGrade(tap);
}

void OpenUpgradeScreen(const Tap& tap) {
    // Keeps a second tap from opening the screen again while it is showing.
    if (WidgetManager::Instance().IsActive(BuildingUpgradeWidget::Id)) return;
    InstanceID building = tap.inputTarget.ID();
    int32_t refID = tap.identity()->refID;
    UIManager::Instance().ChangeToGUIView<BuildingUpgradeWidget>(
        GUIViewOption::Default, [=](auto screen) { screen->SetTargetInfo(building.Type, building.No, refID); });
}

// ---- repairing a shop or beauty shop

void DecideRepair(TargetActionBase& action, const InputTarget& tap) {
    // In another player's town the model is left null, so the test below turns visitors away as
    // well.
    auto building = DataManager::Instance().IsInMyTown() ? ModelOf(tap) : nullptr;
    if (!building || building->IsLocked() || IsUnfinished(building) || !IsBroken(tap)) return;
    auto next = NextGrade(tap);
    // PresentGrade() can be dereferenced because IsBroken() is true only if there is a grade. For
    // example, a questLimit of 1 makes the tap run directly even if the level is reached, while 0
    // with the level reached gives a button. If the level is reached but there is no next grade,
    // the action isn't offered.
    if (!PresentGrade(tap)->IsLevelReached() || (next && next->questLimit >= 1))
        action.SetActionRunAsDefault();
    else if (next)
        action.SetActionActive();
}

static void ShowMissingTerms(const Tap& tap, const BuildingGrade& next) {
    constexpr int FirstLevelWithTerms = 6;
    auto& widgets = WidgetManager::Instance();
    if (widgets.IsActive(BuildingTermsWidget::Id)) return;
    SceneHelper::SelectVFX::PlayOnce(tap.target());
    // A player at level 5 sees only the level that the next grade needs. From level 6 on, the
    // terms screen opens instead.
    if (DataManager::Instance().MyAvatar->Level < FirstLevelWithTerms)
        return widgets.Show<LevelLockWidget>(tap.target())->SetUseLevelLimit(next.levLimit, next.name);
    // Copies the ID, because next is only a reference to the caller's value.
    UIManager::Instance().ChangeToGUIView<BuildingTermsWidget>(
        GUIViewOption::HUD, [refID = next.id](auto screen) { screen->SetTargetRef(refID); });
}

void ShowRepairScreen(const Tap& tap) {
    constexpr int LastShopGradeWithTerms = 2;
    InstanceID building = tap.inputTarget.ID();
    auto next = NextGrade(tap.inputTarget);
    // For a shop, terms are checked only up to grade 2: if the next grade is 3, the repair screen
    // opens without a check. For other types, every next grade is checked.
    bool hasTerms = next && (building.Type != IdentifierType::Shop || next->grade <= LastShopGradeWithTerms);
    // Level and quest must both be fulfilled. The quest is looked up only once the level is
    // reached.
    if (hasTerms && !(next->IsLevelReached() && next->IsRequiredQuestDone(QuestManager::Instance().MainQuestRef())))
        return ShowMissingTerms(tap, *next);

    if (WidgetManager::Instance().IsActive(BuildingOpenWidget::Id)) return;
    int32_t refID = tap.identity()->refID;
    UIManager::Instance().ChangeToGUIView<BuildingOpenWidget>(
        GUIViewOption::HUD, [=](auto screen) { screen->SetTargetInfo(building.No, refID, building.Type); });
}

// ---- construction

void ShowConstructionScreen(const Tap& tap, DateTime buildAt) {
    SceneHelper::SelectVFX::Play(tap.target(), /*multiSelect=*/false);
    ConstructionSounds::PlaySite(tap.target());
    WidgetManager::Instance().Show<UnderconstructionWidget>(tap.target(),
        [identity = tap.identity(), buildAt](auto screen) { screen->SetBuildTimeData(identity, buildAt); });
}

void Select(const Tap& tap, Fn<Ref<NetMessageContext>()> sendComplete) {
    auto site = BuildingSite::Of(tap.inputTarget.ID());
    // Visitors and finished buildings leave here with just the visual effect. The code below uses
    // progress and model without null tests, so it relies on IsUnfinished() having been true.
    if (!DataManager::Instance().IsInMyTown() || !site.IsUnfinished()) return PlayTouchVFX(tap);
    if (site.progress->IsWaitForBuild()) return ShowConstructionScreen(tap, site.progress->BuildAt);
    // If the lock can't be taken, the building is only deselected and no request is sent.
    if (!site.model->TryLock()) return UIManager::Instance().DeselectObject();

    PlayTouchVFX(tap);
    // Comes after TryLock(), so that further taps can't start the same request while the lock is
    // held.
    site.RequestEnd(BuildingBuildState::COMPLETECLICKED, sendComplete);
}
}
