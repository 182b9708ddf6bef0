/*
 * Provides the steps from which short-cuts are put together: closing screens, moving the camera,
 * selecting a thing, and pointing at it with an arrow or a finger. Steps that look at a thing in
 * the town return false if it is null, so a caller can try something else. Steps that must wait
 * are routines; they run on the HUD or on the screen that they point into, and check the UI again
 * after each yield. Arrows in the town and arrows on the UI have separate IDs, by which a later
 * step hides an arrow that is no longer needed.
 */
#include "ui/states/guidance/short_cut_steps.h"
#include "characters/movement/spawn_points.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/ui/text_input.h"
#include "features/chat/one_to_one_chat_widget.h"
#include "features/factory/factory_widget.h"
#include "features/fields/crop_seed_widget.h"
#include "features/friends/friend_widget.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/tutorials/beginner_guide.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_back_navigation.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/ui_state_place_outdoor_select.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "ui/states/views/ui_state_gui_view.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/scene/ground.h"
#include "world/scene/warp.h"
#include <algorithm>
#include <ranges>

namespace ShortCutHelper {
static constexpr float ArrowSeconds = 3, EditArrowSeconds = 6.5f;

bool IsOutdoors() { return DataManager::Instance().IsOutdoor(); }
bool IsCurrentArea(int32_t townRefID) { return DataManager::Instance().Town->TownRefID == townRefID; }

// Returns the arrow so that the caller can still adjust it, as with the offset or the rotation.
static Ptr<ArrowWidget> ShowArrow(const char* id, Ptr<SceneObject> target, float seconds) {
    return WidgetManager::Instance().Show<ArrowWidget>(id)->SetTarget(target)->SetDestroyAfter(seconds);
}

// ---- closing the screens

static std::vector<Ptr<WidgetBaseEx>> FindOpenScreens() {
    std::vector<Ptr<WidgetBaseEx>> screens;
    for (auto& widget : WidgetManager::Instance().ToEnumerable())
        if (auto screen = widget->Get<WidgetBaseEx>(); screen && screen->IsExpanded() && widget->Get<TBackNavigation>())
            screens.push_back(screen);
    return screens;
}

// Returns true if closing the screen would lose the player's text, or end a private chat.
static bool IsForPlayerToClose(Ptr<WidgetBaseEx> screen) {
    // Only active fields count, so text left in a hidden field doesn't keep a screen open.
    auto fields = screen->object->GetAllInChildren<TextInput>(/*activeOnly=*/true);
    auto holdsWords = [](auto& field) { return !field->value.empty(); };
    return screen->Get<OneToOneChatWidget>() || std::ranges::any_of(fields, holdsWords);
}

static void GoBackFrom(Ptr<WidgetBaseEx> screen) {
    constexpr int mostLayers = 3; // going back may first close a question or a card that belongs to the screen
    // The pointer and the state are tested again before each step, because going back may close or
    // destroy the screen. With a question on top, the first step closes the question, the second
    // closes the screen, and the loop stops before a third.
    for (int i = 0; i < mostLayers && screen && screen->IsExpanded(); ++i) screen->OnNavigateBack();
}

// Judges by the state of the UI, not by the widgets, so it can still be true after the widgets
// have closed.
static bool IsScreenOpen() { return UIManager::Instance().IsInState({UIState::GUIView, UIState::FishingResult}); }

// Returns true if the way is free. The result can also be false without an alert, if a screen is
// still open after all attempts to go back.
bool CloseScreensOrAlert() {
    auto& ui = UIManager::Instance();
    if (!IsScreenOpen()) return true;
    auto screens = FindOpenScreens();
    // All screens are checked before any is closed. Otherwise some would already be gone when the
    // player is asked to close the one with the text.
    if (std::ranges::any_of(screens, IsForPlayerToClose)) {
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_CloseScreenFirst");
        return false;
    }
    for (auto& screen : screens | std::views::reverse) GoBackFrom(screen);          // the overlay's screens close first
    const bool isLedBack = UIStateGUIView::CurrentWidgetID() == FriendWidget::Id || // closing a profile leads here
                           ui.GetCurrentState() == UIState::FishingResult;          // closing the guidebook leads here
    if (isLedBack) ui.ChangeToBasicState();
    // Asks for the state again, since going back and ChangeToBasicState may both have changed it.
    return !IsScreenOpen();
}

// ---- in the town

bool LookAt(Ptr<SceneObject> thing) {
    if (thing) GameManager->Scene->CameraController->SetLookAtTarget(thing);
    return bool(thing);
}

// A null thing leaves both the camera and the player's selection as they were.
bool LookAtAndSelect(Ptr<SceneObject> thing) {
    if (!LookAt(thing)) return false;
    UIManager::Instance().SelectTarget(thing);
    return true;
}

bool ShowArrowAt(Ptr<SceneObject> thing) {
    if (!LookAt(thing)) return false;
    ShowArrow(ArrowWidget::InTown, thing, ArrowSeconds)->SetOffsetY(0);
    return true;
}

bool ShowArrowAtWarp(bool dryRun) {
    auto exit = SceneHelper::FindExitWarp();
    return exit && (dryRun || ShowArrowAt(exit->object));
}

void PauseBeginnerGuide() {
    if (auto guide = BeginnerGuide::GetBeginnerGuide()) guide->OnClickTarget();
}

// ---- on the screen

void ShowArrowOnUI(Ptr<SceneObject> arrowTarget, int rotate) {
    // Returns before the guide is touched, so a hidden target doesn't disturb a running tutorial.
    if (!arrowTarget || !arrowTarget->Active()) return;
    PauseBeginnerGuide();
    auto arrow = ShowArrow(ArrowWidget::OnWidget, arrowTarget, ArrowSeconds);
    if (rotate != 0) arrow->RotateTo(rotate);
}

bool UiMultiTown(int32_t townRefID, bool dryRun) {
    if (dryRun) return true;
    auto hud = WidgetManager::Instance().Get<MainHUDWidget>();
    if (hud) ShowArrowOnUI(hud->GetMultiTownTarget(townRefID));
    return bool(hud);
}

bool PointToMainArea(bool dryRun) { return UiMultiTown(GameConfig::Contents::TownRefID_Default, dryRun); }

void MoveCameraForInstall() {
    // The ground's guide position is two-dimensional, and its y is the z of the world: (12, 30)
    // becomes (12, 0, 30).
    Vec2 place = GameManager->Scene->GetGround()->positionForInstallGuide;
    GameManager->Scene->CameraController->SetLookAtTarget(Vec3{place.x, 0, place.y});
}

// ---- steps that take several frames

static void ShowArrowAtFacility(Ptr<SceneObject> facilityObj) {
    if (LookAt(facilityObj)) ShowArrow(ArrowWidget::InTown, facilityObj, EditArrowSeconds);
}

static void ShowHowToDragFacility(Ptr<SceneObject> facilityObj) {
    auto& widgets = WidgetManager::Instance();
    // Done before the null check, so the arrow disappears even if the facility no longer exists.
    widgets.Hide(ArrowWidget::InTown);
    if (!LookAt(facilityObj)) return;
    auto finger = widgets.Get<FingerWidget>();
    if (!finger) finger = widgets.Show(FingerWidget::Id)->Get<FingerWidget>();
    finger->dragMode = true;
    finger->target = facilityObj;
}

// Waits for the player to open the edit mode, points at the facility once, and shows the dragging
// finger as soon as the edit mode has a target. Time counts only outside the edit mode. If the
// player needs 10 seconds to open it, the count goes back to 0 on that first visit; after that it
// adds up over all absences, so leaving for 9 seconds and later for 6 ends the routine.
static Routine LeadThroughEditMode(Ptr<SceneObject> facilityObj) {
    constexpr float patience = 15; // seconds that the player may spend outside the edit mode
    bool hasPointed = false;
    for (float waited = 0; waited < patience;) {
        if (auto editing = As<UIStatePlaceOutdoorSelect>(UIManager::Instance().GetUIStateBase())) {
            WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
            if (editing->GetTargetCtrl()) co_return ShowHowToDragFacility(facilityObj);
            // std::exchange returns the old value, so this block runs only on the first frame in
            // the edit mode. Without it, the arrow would be shown anew and the count reset on each
            // frame.
            if (!std::exchange(hasPointed, true)) {
                ShowArrowAtFacility(facilityObj);
                waited = 0;
            }
        } else
            waited += Time::delta;
        // Reached from both branches; without it the loop would spin within a single frame and the
        // state could never change.
        YIELD();
    }
}

void ShowArrowOnEdit(Ptr<SceneObject> facilityObj) {
    auto hud = WidgetManager::Instance().Get<MainHUDWidget>();
    if (!hud) return;
    ShowArrow(ArrowWidget::OnWidget, hud->GetEditTarget(), EditArrowSeconds);
    // Toggle() would close a menu that is already open, hence the check.
    if (!hud->GetSubMenu()->IsToggleOn()) hud->GetSubMenu()->Toggle();
    hud->StartRoutine(LeadThroughEditMode(facilityObj));
}

template<class Screen> using PartOf = Fn<Ptr<SceneObject>(const Screen&)>;

// The parameters are taken by value because the routine outlives the call that started it; a
// reference to the caller's function object would dangle after the first yield. The target is
// looked up only after the wait, when the screen has expanded.
template<class Screen> static Routine ShowArrowOnceExpanded(Ptr<Screen> screen, PartOf<Screen> target, int rotate) {
    while (screen->State() != WidgetBaseEx::Expanded) YIELD();
    ShowArrowOnUI(target(*screen), rotate);
}

template<class Screen> static void ShowArrowIn(PartOf<Screen> target, int rotate = 0) {
    // Does nothing if the screen doesn't exist yet, so the caller must open it first. It needn't
    // have finished expanding.
    if (auto screen = WidgetManager::Instance().Get<Screen>())
        screen->StartRoutine(ShowArrowOnceExpanded(screen, target, rotate));
}

void ShowArrowOnAchievement(ActionButtonID buttonID) {
    ShowArrowIn<TargetActionWidget>([=](auto& menu) { return menu.GetButton(buttonID); });
}

void ShowArrowOnSeed(int32_t crop) {
    // The arrow points from below, because text above the seeds says what to do with them.
    constexpr int fromBelow = 180;
    ShowArrowIn<CropSeedWidget>([=](auto& bar) { return bar.GetButton(crop); }, fromBelow);
}

// If the screen has no slot for these goods and returns null, ShowArrowOnUI shows nothing.
void ShowArrowOnRecipe(int32_t goods) {
    ShowArrowIn<FactoryWidget>([=](auto& screen) { return screen.ProductOrRecipeSlotOf(goods); });
}
}
