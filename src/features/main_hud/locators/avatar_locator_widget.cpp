#include "features/main_hud/locators/avatar_locator_widget.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/base/character_base.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/layout/above_head.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"

COMPONENT(AvatarLocatorWidget, WidgetBase, (), (SetVisitorID, AttachTo))

Ptr<AvatarLocatorWidget> AvatarLocatorWidget::Of(Ptr<CharacterBase> player) {
    return As<AvatarLocatorWidget>(player->GetOrAdd<CharacterWidgetHolder>()->Show(Id));
}

void AvatarLocatorWidget::AttachTo(Ptr<SceneObject> avatar) { character = avatar->Get<CharacterBase>(); }

void AvatarLocatorWidget::AfterUpdate() {
    WidgetBase::AfterUpdate();
    if (!character) return;
    UpdateView();
    UpdateStanding();
    if (workView->ActiveSelf() || fishView->ActiveSelf() || gameView->object->ActiveSelf()) FloatAboveAvatar();
}

void AvatarLocatorWidget::UpdateStanding() {
    using enum UIState;
    UIState state = UIManager::Instance().GetCurrentState();
    bool mayShow = state == Normal || state == PondFishing || state == LemurGameReady || state == LemurGame;
    auto now =
        mayShow && character->IsVisible() ? PlayerStanding::Of(DataManager::Instance().MyAvatarID) : PlayerStanding();
    if (std::exchange(standing, now) == now) return;
    gameView->object->SetActive(now.game != PlayerStanding::Game::None);
    gameView->Show(now);
}

void AvatarLocatorWidget::UpdateView() {
    using enum UIState;
    UIState state = UIManager::Instance().GetCurrentState();
    workView->SetActive(state == TreeHarvest || state == TreeCut || state == WildGather);
    fishView->SetActive(state == FishingFloatThrow && fishSlider->object->ActiveSelf());
    if (!fishView->ActiveSelf()) return;
    int32_t grade = DataManager::Instance().MyAvatar->GetFishingGrade();
    fishingGrade->text = StringUtil::GetUIString("PondFishing_Grade", std::to_string(grade));
}

void AvatarLocatorWidget::FloatAboveAvatar() {
    float lift = gameView->object->ActiveSelf() ? 0 : 60; // units of the UI
    Vec2 at = PointAboveHead(character);
    object->position = {at.x, at.y + lift, 0};
}
