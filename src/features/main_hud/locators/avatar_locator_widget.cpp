/*
 * Chooses one view for the player's avatar in every frame and places it. AfterUpdate first
 * refreshes the standing, then lets ChooseView pick a view from the UI's state and the avatar's
 * visibility, and SwitchTo makes it the only active one. The portrait views are held at the
 * screen's edge; the others follow the point above the head.
 */
#include "features/main_hud/locators/avatar_locator_widget.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/base/character_base.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/layout/above_head.h"
#include "ui/framework/previews/look_views.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/go_helper.h"
#include "world/traits/trait_visibility.h"
#include <algorithm>

COMPONENT(AvatarLocatorWidget, LocatorWidget, (), (SetVisitorID))

Ptr<AvatarLocatorWidget> AvatarLocatorWidget::FindOrCreateFor(Ptr<CharacterBase> player) {
    return As<AvatarLocatorWidget>(player->GetOrAdd<CharacterWidgetHolder>()->Show(Id));
}

void AvatarLocatorWidget::Awake() {
    LocatorWidget::Awake();
    auto& locks = DataManager::Instance().MyAvatar->ParentControlMode;
    locks.Subscribe(this, [this](auto mode) { protectMark->SetActive(mode != Orvo::ParentControlMode::None); });
}

void AvatarLocatorWidget::AfterUpdate() {
    LocatorWidget::AfterUpdate();
    if (!character) return;
    // This has to come before ChooseView, which decides between the name and the score by the
    // stored standing.
    UpdateGameStanding();
    auto view = ChooseView();
    UpdateVisibility(bool(view));
    if (!view) return;
    SwitchTo(view);
    portrait->texture = portraitOnTheWay->texture = LookViews::Instance().myAvatarRT; // may be a new texture
    bool isOnEdge = view == faceView || view == moveView;
    // The views for work and fishing sit 60 units higher above the head than the name and the
    // score.
    Vec2 lift = view == workView || view == fishView ? Vec2{0, 60} : Vec2();
    if (!isOnEdge) return PlaceExactlyAt(PointAboveHead(character) + lift);
    PlaceAtEdge(view->Find("bg")->Get<SpriteView>(), HeadPoint());
}

// ---- the view

static bool IsTownCovered() {
    using enum UIState;
    return UIManager::Instance().IsInState(
        {Transition, TransitionPre, TransitionPost, GUIView, Dialog, BirdsEyeView, FocusTargetAndMoveTo, ChangeAvatar,
            MyCostume, BeautyShop, PlaceOutdoorReady, PlaceOutdoor, PlaceOutdoorSelect, WaterTank});
}

// The order of the checks sets the priority. Fishing wins even if the avatar is off the screen,
// and an avatar off the screen gets its portrait even while the player is harvesting. The name or
// score is what remains.
Ptr<SceneObject> AvatarLocatorWidget::ChooseView() const {
    using enum UIState;
    bool isThere = DataManager::Instance().IsOutdoor() && GOHelper::IsActive(character) && character->GetVisibility();
    if (!isThere || IsTownCovered()) return nullptr;
    auto& ui = UIManager::Instance();
    if (ui.GetCurrentState() == FishingFloatThrow && fishSlider->object->ActiveSelf()) return fishView;
    // Not being drawn isn't enough, as the avatar can be hidden within the screen. The head must
    // also fail the screen test, which takes the width of the portrait's frame as its margin.
    if (!character->IsVisible() && !IsWithinScreen(HeadPoint(), frame->size.x)) {
        bool walks = character->IsInState({Orvo::E_CHARACTER_STATE::WALK, Orvo::E_CHARACTER_STATE::RUN});
        return walks ? moveView : faceView;
    }
    if (ui.IsInState({TreeHarvest, TreeCut, WildGather})) return workView;
    if (!character->IsVisible()) return nullptr; // the character is on the screen, but isn't drawn
    return standing.HasScoreMark() ? gameView->object : Ptr<SceneObject>(nickView);
}

void AvatarLocatorWidget::SwitchTo(Ptr<SceneObject> view) {
    // An active view means that the switch has already happened, so the siblings and the grade's
    // text are updated only when the view changes, not in every frame.
    if (view->ActiveSelf()) return;
    for (auto& other : viewTransform->Children()) other->SetActive(other == view);
    int32_t grade = DataManager::Instance().MyAvatar->GetFishingGrade();
    fishingGrade->text = StringUtil::GetUIString("PondFishing_Grade", std::to_string(grade));
}

void AvatarLocatorWidget::UpdateGameStanding() {
    auto now = PlayerStanding::Of(DataManager::Instance().MyAvatarID);
    // Stores the new standing and compares the old one with it, so the score is redrawn only after
    // a change.
    if (std::exchange(standing, now) != now) gameView->Show(now);
}
