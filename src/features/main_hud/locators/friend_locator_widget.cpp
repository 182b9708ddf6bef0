/*
 * Keeps a name plate above a character's head and turns it into a marker at the screen's edge once
 * the character has left the screen. AttachTo and SetVisitorID tie the plate to an object and an
 * avatar. From then on AfterUpdate decides in each frame whether and where it is shown, and its
 * result in IsInScreen selects one view by way of UpdateView. The avatar's name, penalty and
 * protection arrive through subscriptions instead.
 */
#include "features/main_hud/locators/friend_locator_widget.h"
#include "characters/presence/avatar_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/flat/layout.h"
#include "state/avatar/avatar_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/above_head.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/go_helper.h"
#include "world/traits/trait_visibility.h"
#include <algorithm>

COMPONENT(FriendLocatorWidget, LocatorWidget, (), (SetVisitorID))

void FriendLocatorWidget::Awake() {
    LocatorWidget::Awake();
    IsGuiMode.Subscribe(this, [this](bool) { UpdateView(); });
    IsInScreen.Subscribe(this, [this](bool) { UpdateView(); });
}

void FriendLocatorWidget::AttachTo(Ptr<SceneObject> target) {
    LocatorWidget::AttachTo(target);
    nameTouch->thing = busyTouch->thing = target;
    isAttached = true;
}

void FriendLocatorWidget::SetVisitorID(int64_t avatarID) {
    // Comes before the early return, so that placing the same visitor again resets it too.
    IsGuiMode = false;
    // A repeated ID ends here, otherwise each placing would subscribe to the same avatar once
    // more. An ID of 0 also ends here at first, because visitorID starts at 0.
    if (std::exchange(visitorID, avatarID) == avatarID) return;
    auto avatar = AvatarManager::Instance().GetAvatar(avatarID);
    avatar->Nickname.Subscribe(this, [this](std::string nickname) { UpdateNickname(nickname); });
    avatar->PenaltyPoint.Subscribe(this, [this](int32_t point) { UpdatePenaltyGrade(point); });
    avatar->ParentControlMode.Subscribe(this, [this](Orvo::ParentControlMode mode) {
        bool isProtected = mode != Orvo::ParentControlMode::None;
        protectMark->SetActive(isProtected);
    });
}

// ---- the view

void FriendLocatorWidget::UpdateView() {
    // Exactly one of the four conditions below holds. Being off the screen wins over a running
    // game, and the game wins over an open screen.
    bool isPlaying = standing.game != PlayerStanding::Game::None;
    posView->SetActive(!IsInScreen.Get());
    gameView->object->SetActive(IsInScreen.Get() && isPlaying);
    guiView->SetActive(IsInScreen.Get() && !isPlaying && IsGuiMode.Get());
    nickView->SetActive(IsInScreen.Get() && !isPlaying && !IsGuiMode.Get());
}

void FriendLocatorWidget::ShowGameStanding(PlayerStanding now) {
    // AfterUpdate calls this in every frame, so an unchanged standing must cost nothing.
    if (std::exchange(standing, now) == now) return;
    gameView->Show(now);
    UpdateView();
}

// Returns the initial of a name, or the last two Chinese characters, because many Chinese names begin alike.
static std::string ShortNickname(const std::string& nickname) {
    constexpr char32_t firstIdeograph = 0x2e80;
    std::u32string letters = gfx::Characters(nickname);
    if (letters.empty()) return "";
    // Taken before the loop, which may empty `letters`: "Maple" loses all its letters there and
    // becomes "M.", while "小阿玲88" loses only the digits and becomes "阿玲".
    const std::string initial = gfx::Utf8(letters.substr(0, 1)) + ".";
    while (!letters.empty() && letters.back() < firstIdeograph) letters.pop_back(); // often digits or a Latin name
    if (letters.empty()) return initial;
    return gfx::Utf8(letters.substr(letters.size() - std::min<size_t>(letters.size(), 2)));
}

void FriendLocatorWidget::UpdateNickname(std::string nickname) {
    constexpr float besideName = 20;
    nameLabel->text = playerLabel->text = nickname;
    initialLabel->text = ShortNickname(nickname);
    // Measured after the text was set, because the touch area and the mark depend on the new
    // width. A name 100 wide puts the mark at -50 - 20 = -70.
    const float width = nameLabel->TextSize().x;
    nameTouch->Get<Element>()->size.x = width;
    protectMark->position.x = -width / 2 - besideName;
}

void FriendLocatorWidget::UpdatePenaltyGrade(int32_t point) {
    const Color good{159 / 255.f, 1, 113 / 255.f, 1}, bad{1, 0, 0, 1};
    bool isBad = point >= BlueprintStorage::GetConstantInt(Blueprint::ConstantType::PenaltyBadGradePoint);
    nameLabel->color = isBad ? bad : good;
}

// ---- the position

bool FriendLocatorWidget::MayShow() const {
    auto& ui = UIManager::Instance();
    return GOHelper::IsActive(character) && character->GetVisibility() && ui.IsAllowCameraMove() &&
           ui.GetCurrentState() != UIState::BirdsEyeView;
}

std::optional<float> FriendLocatorWidget::Top() const {
    // While the plate shrinks, its view is still active, so the edge is reported until the
    // animation has ended.
    if (!IsInScreen.Get() || !viewTransform->Active()) return std::nullopt;
    return GUIUtil::GetBoundsOnScreen(viewTransform).max.y;
}

void FriendLocatorWidget::AfterUpdate() {
    LocatorWidget::AfterUpdate();
    if (!isAttached) return;
    if (!MayShow()) return UpdateVisibility(false);
    ShowGameStanding(PlayerStanding::Of(visitorID));
    // This point doesn't follow the character's breathing, otherwise name and marker would alternate near the edge, and
    // the name would hop beside the HUD's buttons.
    constexpr Vec3 neckHeight{0, 0.8f, 0};
    Vec2 steady = PointAboveHead(character->object->WorldPosition() + neckHeight);
    bool isWithin = IsWithinScreen(steady, marker->size.x);
    IsInScreen = isWithin && character->IsVisible();
    // Off the screen, the marker is shown even if the character is invisible. On the screen, an
    // invisible character hides the whole plate, and IsInScreen is false as well.
    UpdateVisibility(!isWithin || character->IsVisible());
    if (!isWithin) PlaceAtEdge(marker, steady);
    if (!IsInScreen.Get()) return;
    Vec2 point = PointAboveHead(character);
    PlaceExactlyAt(point);
    // Has to follow PlaceExactlyAt, which sets the view's offset back to zero. The steady point
    // keeps this offset from changing with the breathing.
    MoveNameOffHud(steady);
}

void FriendLocatorWidget::MoveNameOffHud(Vec2 point) {
    constexpr float farthest = 160; // if it were farther away, the name would seem to belong to another character
    Vec3 name = nameLabel->TextSize();
    Vec2 aside = PointClearOfHud(point, {name.x, name.y}) - point;
    // A shift of 100 is applied, but with one of 160 or more the name stays above the head, even
    // under the buttons.
    if (Length(aside) < farthest) viewTransform->position = {aside.x, aside.y, 0};
}
