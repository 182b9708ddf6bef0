#include "features/rewards/floating_pond_message.h"
#include "characters/base/character_base.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/layer_def.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "foundation/log/not_built.h"
#include "foundation/math/random.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/objects/ground_casts.h"
#include "world/scene/ground.h"

COMPONENT(FloatingPondMessage, Component, (), (OnClickAutoFishing))

static int AutoFishingTickets() {
    return DataManager::Instance().MyAvatar->Ticket->FindItemByRefType(Blueprint::TicketType::PondFishingAuto);
}

static void OpenAutoFishingShop() {
    UIManager::Instance().ShowTicketShopWidget(Blueprint::TicketShopType::PondFishingAuto);
}

void FloatingPondMessage::Start() {
    Component::Start();
    auto tickets = DataManager::Instance().MyAvatar->Ticket;
    tickets->FxChangedAt.Subscribe(this, [this](auto) { UpdatePondFishingAuto(/*forced=*/false); });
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
    spin->ResetToBeginning();
    spin->SetEnabled(false);
    auto subMenu = WidgetManager::Instance().Get<MainHUDSubMenu>(MainHUDWidget::Id);
    ShowAutoButton(!subMenu || !subMenu->IsActive());
}

void FloatingPondMessage::LeaveAutoMode() {
    isAutoMode = false;
    UpdatePondFishingAuto(/*forced=*/true);
}

void FloatingPondMessage::OnClickAutoFishing() {
    if (AutoFishingTickets() == 0) return OpenAutoFishingShop();
    // TODO in UIStatePondFishing: nothing unless CanCancelFishing, and ForceCancelAutoFishing in place of stopping the walk
    if (!isAutoMode) return AutoPondFishing();
    LeaveAutoMode();
    if (auto player = AvatarManager::Instance().GetPlayerCharacter()) player->StopPathMove(/*lookAtCamera=*/false);
}

static Vec3 SpotInThePond(Ptr<SceneObject> pond) {
    constexpr float HalfWidth = 3, HalfLength = 2.5f;
    Vec3 aside{Random::Range(-HalfWidth, HalfWidth), 0, Random::Range(-HalfLength, HalfLength)};
    Vec3 spot = pond->Find("WaterCollider")->WorldPosition() + aside;
    return MathFunctions::GetRayCastPhysicPosByPhysicPos(/*isOutdoor=*/true, spot, LayerDef::maskForGroundHeight);
}

static float DistanceFromPond(Ptr<SceneObject> pond, Vec3 place) {
    auto [low, high] = pond->GetInChildren<Collider>()->WorldBounds();
    Vec3 nearest{
        std::clamp(place.x, low.x, high.x), std::clamp(place.y, low.y, high.y), std::clamp(place.z, low.z, high.z)};
    return Length(nearest - place);
}

void FloatingPondMessage::AutoPondFishing() {
    constexpr float Reach = 1.5f, StopDistance = 1;
    LeaveAutoMode();
    if (ticketCount < 1) return OpenAutoFishingShop();
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    if (!player) return;
    isAutoMode = true;
    spin->PlayForward();

    auto pond = GameManager->Scene->GetGround()->pond;
    Vec3 spot = SpotInThePond(pond);
    Vec3 place = player->object->WorldPosition();
    if (DistanceFromPond(pond, place) < Reach) return CastAt(spot);
    auto onArrival = [me = Ptr(this), spot] {
        bool isFree = UIManager::Instance().GetCurrentState() == UIState::Normal;
        if (me && me->isAutoMode && isFree && DataManager::Instance().Town->PondFishing->IsStarted()) me->CastAt(spot);
    };
    player->MoveTo(spot, StopDistance, onArrival, [me = Ptr(this)] {
        if (me && me->isAutoMode) me->LeaveAutoMode();
    });
}

// TODO "FX_FishingSpot" there, and UIStatePondFishing with it and the pond's pondFishSpawnPoint, automatic and unguided
void FloatingPondMessage::CastAt(Vec3 /*spot*/) {
    NotBuilt("UIStatePondFishing");
    LeaveAutoMode();
}
