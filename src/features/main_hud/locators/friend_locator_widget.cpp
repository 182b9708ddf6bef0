#include "features/main_hud/locators/friend_locator_widget.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "state/avatar/avatar_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/above_head.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/go_helper.h"
#include "world/traits/trait_visibility.h"
#include <algorithm>
#include <cmath>

COMPONENT(FriendLocatorWidget, WidgetBase, (), (AttachTo, SetVisitorID, OnClick))

void FriendLocatorWidget::Awake() {
    WidgetBase::Awake();
    viewTransform->SetActive(false);
    IsGuiMode.Subscribe(this, [this](bool) { UpdateView(); });
    IsInScreen.Subscribe(this, [this](bool) { UpdateView(); });
}

void FriendLocatorWidget::AttachTo(Ptr<SceneObject> target) {
    character = target->Get<CharacterBase>();
    isAttached = true;
}

void FriendLocatorWidget::SetVisitorID(int64_t avatarID) {
    IsGuiMode = false;
    if (std::exchange(visitorID, avatarID) == avatarID) return;
    auto avatar = AvatarManager::Instance().GetAvatar(avatarID);
    avatar->Nickname.Subscribe(this, [this](std::string nickname) { UpdateNickname(nickname); });
    avatar->PenaltyPoint.Subscribe(this, [this](int32_t point) { UpdatePenaltyGrade(point); });
    avatar->ParentControlMode.Subscribe(this, [this](Orvo::ParentControlMode mode) {
        bool isProtected = mode != Orvo::ParentControlMode::None;
        protectMark->SetActive(isProtected);
    });
}

// ---- what it shows

void FriendLocatorWidget::UpdateView() {
    bool isPlaying = standing.game != PlayerStanding::Game::None;
    posView->SetActive(!IsInScreen.Get());
    gameView->object->SetActive(IsInScreen.Get() && isPlaying);
    guiView->SetActive(IsInScreen.Get() && !isPlaying && IsGuiMode.Get());
    nickView->SetActive(IsInScreen.Get() && !isPlaying && !IsGuiMode.Get());
}

void FriendLocatorWidget::ShowStanding(PlayerStanding now) {
    if (std::exchange(standing, now) == now) return;
    gameView->Show(now);
    UpdateView();
}

static std::string InitialOfNickname(const std::string& nickname) {
    if (nickname.empty()) return "";
    auto continuesLetter = [](unsigned char byte) { return (byte & 0xC0) == 0x80; };
    return std::string(nickname.begin(), std::find_if_not(nickname.begin() + 1, nickname.end(), continuesLetter)) + ".";
}

void FriendLocatorWidget::UpdateNickname(std::string nickname) {
    constexpr float besideName = 20;
    nameLabel->text = playerLabel->text = nickname;
    initialLabel->text = InitialOfNickname(nickname);
    protectMark->position.x = -nameLabel->PrintedSize().x / 2 - besideName;
}

void FriendLocatorWidget::UpdatePenaltyGrade(int32_t point) {
    const Color good{159 / 255.f, 1, 113 / 255.f, 1}, bad{1, 0, 0, 1};
    bool isBad = point >= BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PenaltyBadGradePoint);
    nameLabel->color = isBad ? bad : good;
}

void FriendLocatorWidget::UpdateVisibility(bool visible) {
    constexpr float timeToGrow = 0.5f, timeToShrink = 0.3f;
    if (std::exchange(isVisible, visible) == visible) return;
    Tween::Cancel(tweenID);
    if (visible) {
        viewTransform->SetActive(true);
        viewTransform->scale = {};
        tweenID = Tween::Scale(viewTransform, {1, 1, 1}, timeToGrow, TweenType::easeOutExpo);
    } else
        tweenID = Tween::Scale(
            viewTransform, {}, timeToShrink, TweenType::easeInExpo, [SELF] { viewTransform->SetActive(false); });
}

// ---- where it stands

bool FriendLocatorWidget::MayShow() const {
    auto& ui = UIManager::Instance();
    return GOHelper::IsActive(character) && character->GetVisibility() && ui.IsAllowCameraMove() &&
           ui.GetCurrentState() != UIState::BirdsEyeView;
}

Vec2 FriendLocatorWidget::PointAboveHead() const {
    constexpr float besideHead = 0.5f;
    if (character->IsVisible()) return ::PointAboveHead(character);
    return GUIUtil::TownWorldToUIScreenPoint(character->GetNeckTransform()->WorldPosition() + Vec3{0, besideHead, 0});
}

namespace {
struct EdgeMarkers : Obj { // those of a frame
    int frame = 0;
    std::vector<Vec2> places;
};
PerGame<EdgeMarkers> edgeMarkers;
}

// The nearest place to that on the screen's edge which neither the HUD's buttons nor another marker need. `edge` is where
// markers may stand at all.
static Vec2 FreePlaceNear(Vec2 place, const gfx::Rect& edge, float size) {
    constexpr float ColumnWidth = 170, TopHeight = 130, CornerWidth = 215, CornerHeight = 100;
    bool isInLowerRow = place.y < edge.y + CornerHeight;
    float side = isInLowerRow ? CornerWidth : ColumnWidth;
    place.x = std::clamp(place.x, edge.x + side, edge.x + edge.w - side);
    place.y = std::min(place.y, edge.y + edge.h - TopHeight);

    if (std::exchange(edgeMarkers->frame, Time::frame) != Time::frame) edgeMarkers->places.clear();
    auto& others = edgeMarkers->places;
    auto touches = [&](Vec2 other) { return std::hypot(other.x - place.x, other.y - place.y) < size; };
    const Vec2 aside = isInLowerRow ? Vec2{place.x < 0 ? size : -size, 0} : Vec2{0, place.y < 0 ? size : -size};
    while (std::ranges::any_of(others, touches)) place += aside;
    others.push_back(place);
    return place;
}

void FriendLocatorWidget::AfterUpdate() {
    WidgetBase::AfterUpdate();
    if (!isAttached) return;
    if (!MayShow()) return UpdateVisibility(false);
    ShowStanding(PlayerStanding::Of(visitorID));
    Vec2 point = PointAboveHead();
    auto usable = WidgetManager::Instance().GetSafeRect({marker->size.x, marker->size.y});
    bool isWithin = usable.Has(point.x, point.y);
    IsInScreen = isWithin && character->IsVisible();
    UpdateVisibility(!isWithin || character->IsVisible());
    Vec2 place{std::clamp(point.x, usable.x, usable.x + usable.w), std::clamp(point.y, usable.y, usable.y + usable.h)};
    Vec2 free = isWithin ? place : FreePlaceNear(place, usable, marker->size.x);
    object->position = {place.x, place.y, 0};
    viewTransform->position = {free.x - place.x, free.y - place.y, 0};
}

void FriendLocatorWidget::OnClick() {
    auto& ui = UIManager::Instance();
    if (character && !ui.IsTutorialMode() && !ui.IsCinematicMode())
        GameManager->Scene->CameraController->SetLookAtTarget(character->object->WorldPosition());
}
