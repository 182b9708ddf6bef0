#include "features/rewards/floating_pond_message.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/layer_def.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "foundation/math/random.h"
#include "net/network_manager.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/hud_places.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/games/pond_cast.h"
#include "ui/states/games/ui_state_pond_fishing.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/objects/ground_casts.h"
#include "world/scene/ground.h"

COMPONENT(FloatingPondMessage, Component, (), (OnClickAutoFishing))

static int AutoFishingTickets() {
    return DataManager::Instance().MyAvatar->Ticket->FindItemByRefType(Blueprint::TicketType::PondFishingAuto);
}

static void OpenAutoFishingShop() { Screens::ShowTicketShopWidget(Blueprint::TicketShopType::PondFishingAuto); }

void FloatingPondMessage::Start() {
    Component::Start();
    auto tickets = DataManager::Instance().MyAvatar->Ticket;
    tickets->FxChangedAt.Subscribe(this, [this](auto) { UpdatePondFishingAuto(/*forced=*/false); });
}

static bool IsCameraNearPond() {
    constexpr float Beyond = 4; // how far beyond the pond's edge the camera can look
    auto ground = GameManager->Scene->GetGround();
    if (!ground || !ground->pond) return true;
    Vec3 away = GameManager->Scene->CameraController->GetLookAtPos() - ground->pond->WorldPosition();
    return Length(Vec2{away.x, away.z}) < ground->pond->Get<SphereCollider>()->radius + Beyond;
}

// Hides the prompt while the player is doing something else, or has moved the camera away from the pond. Also hides it
// while an object's menu is open, because it would cover the menu.
void FloatingPondMessage::Update() {
    Component::Update();
    auto& ui = UIManager::Instance();
    bool mayCast = !ui.CanGiveUp() && !ui.GetSelectedTarget() && IsCameraNearPond();
    content->SetActive(ui.GetCurrentState() == UIState::PondFishing || mayCast);
}

void FloatingPondMessage::OnDisable() {
    Component::OnDisable();
    WidgetManager::Instance().Destroy(object);
}

void FloatingPondMessage::Play(PondAlertMessageType type, const std::string& stringID) {
    if (std::exchange(msgType, type) == type) return;
    messageLabel->text = StringUtil::GetUIString(stringID);
    messageLabel->color = Color::Of(type == PondAlertMessageType::CutCoil ? 0xFF0000 : 0xFFEB04);
}

void FloatingPondMessage::Hide(PondAlertMessageType type) {
    if (std::exchange(msgType, type) != type) messageLabel->text = "";
}

void FloatingPondMessage::UpdatePondFishingAuto(bool forced) {
    int count = AutoFishingTickets();
    if (!forced && count == ticketCount) return;
    ticketCount = count;
    countLabel->text = count > 0 ? ToNumberString(count) : "";
    spinner->spriteName = count > 0 ? "Fishing_BtAuto2On" : "Fishing_BtAuto2Off";
    if (!isAutoMode || count == 0) {
        spin->ResetToBeginning();
        spin->SetEnabled(false);
    }
    auto hud = WidgetManager::Instance().Get<HUDPlaces>("Main HUD Widget");
    ShowAutoButton(!hud || !hud->IsMenuOpen());
}

void FloatingPondMessage::LeaveAutoMode() {
    isAutoMode = false;
    UpdatePondFishingAuto(/*forced=*/true);
}

void FloatingPondMessage::AskForManualCast() {
    Play(PondAlertMessageType::Idle, "PondFishing_Alert_Ready");
    LeaveAutoMode();
}

void FloatingPondMessage::OnClickAutoFishing() {
    if (AutoFishingTickets() == 0) return OpenAutoFishingShop();
    auto cast = As<UIStatePondFishing>(UIManager::Instance().GetUIStateBase());
    if (cast && !cast->CanCancelFishing()) return;
    if (!isAutoMode) return AutoPondFishing();
    if (cast) return cast->ForceCancelAutoFishing();
    LeaveAutoMode();
    if (auto player = AvatarManager::Instance().GetPlayerCharacter()) player->StopPathMove(/*lookAtCamera=*/false);
}

static Vec3 SpotInThePond(Ptr<SceneObject> pond) {
    constexpr float HalfWidth = 3, HalfLength = 2.5f;
    Vec3 aside{Random::Range(-HalfWidth, HalfWidth), 0, Random::Range(-HalfLength, HalfLength)};
    Vec3 spot = pond->Find("WaterCollider")->WorldPosition() + aside;
    return MathFunctions::GetRayCastPhysicPosByPhysicPos(/*isOutdoor=*/true, spot, LayerDef::maskForGroundHeight);
}

// Returns true in normal play, or while the player's character still celebrates the last catch.
static bool IsFreeToCast() {
    auto& ui = UIManager::Instance();
    auto cast = As<UIStatePondFishing>(ui.GetUIStateBase());
    return cast ? cast->GetIsCatched() : ui.GetCurrentState() == UIState::Normal;
}

// Called when the player's character reaches the water. Casts, or ends auto mode if the player has started something
// else in the meantime, or if the contest is over.
void FloatingPondMessage::CastAutomatically(Ptr<FloatingPondMessage> me, Vec3 spot) {
    if (!me || !me->isAutoMode) return;
    if (!IsFreeToCast() || !DataManager::Instance().Town->PondFishing->IsStarted()) return me->LeaveAutoMode();
    PondCast::Begin(PondCast::MarkSpot(spot), /*isGuideMode=*/false, /*isAutoMode=*/true);
}

// Makes the player's character go to the water and cast once. Waits for pending responses first, because the ticket of
// the last cast may not have been deducted yet. If the player starts something else in the meantime, auto mode ends.
void FloatingPondMessage::AutoPondFishing() {
    AskForManualCast();
    isAutoMode = true;
    spin->PlayForward();
    const Vec2 place = StateSteps::PlayersCharacter()->GetPathTargetPosition();
    NetworkManager::Instance().RunAfterResponses([me = Ptr(this), cast = ++lastCast, place] {
        constexpr float aStep = 1;
        if (!me || !me->isAutoMode || me->lastCast != cast) return;
        const bool hasLeft = Length(StateSteps::PlayersCharacter()->GetPathTargetPosition() - place) > aStep;
        if (hasLeft || !IsFreeToCast()) return me->LeaveAutoMode();
        me->WalkToPondAndCast();
    });
}

void FloatingPondMessage::WalkToPondAndCast() {
    if (AutoFishingTickets() < 1) {
        LeaveAutoMode();
        return OpenAutoFishingShop();
    }
    Vec3 spot = SpotInThePond(GameManager->Scene->GetGround()->pond);
    PondCast::WalkToShore(
        spot, [me = Ptr(this), spot] { CastAutomatically(me, spot); },
        [me = Ptr(this)] {
            if (me && me->isAutoMode) me->LeaveAutoMode();
        });
}
