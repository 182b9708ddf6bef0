/*
 * Decides whether the player can leave a gift where they stand, starts leaving it, and moves the
 * character out of the way afterwards. TryToLeaveGift is the way in: it goes through the reasons
 * for a refusal one after the other, and ends in the guide or in BeginGiftHere. The position isn't
 * stored between these steps; it is read from the player each time, so it follows the character
 * until the gift is left. MovePlayerAside is a separate step for the time after that.
 */
#include "features/gifts/leaving.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/movement/character_avoidance.h"
#include "characters/movement/company.h"
#include "characters/players/player_helper.h"
#include "core/game/game_manager.h"
#include "features/gifts/letter_guide_widget.h"
#include "features/gifts/letter_widget.h"
#include "features/gifts/package_widget.h"
#include "features/gifts/rose_gift_widget.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "requests/social/left_things_requests.h"
#include "state/avatar/penalties.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/grid/grid_system.h"
#include "world/pickups/letter_manager.h"

namespace Leaving {
// There must be a player. IsPlayersCellFree and MovePlayerAside check this before they call it.
static GridPos PlayersCell() { return PlayerHelper::GetPlayer()->CurrentGridPos(); }

bool IsPlayersCellFree() {
    // The lookup below asks the outdoor grid, so indoors it would judge a cell that the player
    // isn't on.
    if (!DataManager::Instance().IsOutdoor() || !PlayerHelper::GetPlayer()) return false;
    GridPos cell = PlayersCell();
    return GridSystem::Instance().GetGridOrDefault(/*outdoor=*/true, cell.gridX, cell.gridY).IsDroppable();
}

Ref<Orvo::GrPos> PlayersGridPos() { return ToProtocolPos(PlayersCell()); }

bool HasRoomFor(UILetterType type) {
    // The limits belong to the town's row in the table, and each type has its own. If the maximum
    // is 20, there is still room with 19 gifts, and none with 20.
    auto limits = Row<Blueprint::Town>(DataManager::Instance().Town->TownRefID);
    switch (type) {
    case UILetterType::Letter: return LetterManager::Instance().Ctrls.Count() < limits->LetterCountMax;
    case UILetterType::Package: return PackageManager::Instance().Ctrls.Count() < limits->PackageCountMax;
    case UILetterType::Posy: return PosyManager::Instance().Ctrls.Count() < limits->PosyCountMax;
    case UILetterType::DailyGift: return DailyGiftManager::Instance().Ctrls.Count() < limits->FriendGiftCountMax;
    }
    return false;
}

static bool IsForbiddenByPenalty(UILetterType type) { // whether the player's penalty points forbid this type
    using enum Blueprint::PenaltyLimitActionType;
    // Posies and daily gifts have no such limit here, so penalty points don't stop them.
    return (type == UILetterType::Letter && Penalties::IsPenaltyBlock(LetterAdd)) ||
           (type == UILetterType::Package && Penalties::IsPenaltyBlock(PackageAdd));
}

void TryToLeaveGift(UILetterType type) {
    struct Refusals {
        const char *indoors, *full;
    };
    // Indexed by UILetterType, so the rows must keep the order Letter, Package, Posy, DailyGift. A
    // null text skips its check: a full town is reported later for letters, and a daily gift
    // indoors leads to the place guide.
    constexpr Refusals texts[] = {{"Alert_CannotDropLetterInBuilding", nullptr},
        {"Alert_CannotDropPackageInBuilding", "HudParcel_Warning_Full"},
        {"RoseGift_Warning_2", "RoseGift_Warning_Full"}, {nullptr, "HudDailyGift_Warning_Full"}};
    auto& refusal = texts[size_t(type)];
    if (IsForbiddenByPenalty(type))
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "BlockedByPenalty");
    if (refusal.indoors && !DataManager::Instance().IsOutdoor())
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, refusal.indoors);
    if (refusal.full && !HasRoomFor(type)) return WidgetManager::Instance().Alert(AlertMessageType::Info, refusal.full);
    if (!IsPlayersCellFree()) return OpenPlaceGuide(type);
    // Only letters can still fail here, because the other types have a text for a full town and
    // were refused above. On a cell that isn't free, the guide opens for a letter even if the town
    // is full.
    if (!HasRoomFor(type)) return DialogManager::Instance().SpeakMessage("MPC_TooManyLetters");
    BeginGiftHere(type);
}

template<class Screen> static void OpenToWrite() {
    StateSteps::StopPlayer(); // the cell is free here, but maybe not where the player is going
    UIManager::Instance().ChangeToGUIView<Screen>(GUIViewOption::Default, [](auto screen) { screen->SetWriteMode(); });
}

void BeginGiftHere(UILetterType type) {
    switch (type) {
    case UILetterType::Letter: return OpenToWrite<LetterWidget>();
    case UILetterType::Package: return OpenToWrite<PackageWidget>();
    case UILetterType::Posy: return OpenToWrite<RoseGiftWidget>();
    case UILetterType::DailyGift: return NetworkHelper::SendFriendGiftAdd(PlayersGridPos());
    }
}

void OpenPlaceGuide(UILetterType type) {
    UIManager::Instance().ChangeToGUIView<LetterGuideWidget>(
        GUIViewOption::Default, [type](auto screen) { screen->SetMode(type); });
}

void MovePlayerAside() {
    constexpr float apart = 1;
    auto player = PlayerHelper::GetPlayer();
    if (!player) return;
    // Taken before the character moves, so it still marks the spot of the gift for the camera
    // below.
    const Vec3 place = player->object->WorldPosition(), right = Company::CameraRight();
    const Vec2 here = player->currentPosition, thing = MathFunctions::GetLogicPosByGridPos(PlayersCell());
    const float already = Dot(here - thing, {right.x, right.z}); // how far the player is to the right of the gift
    // Tests where the step would end, in the plane of x and z.
    auto isRoomAfter = [&](Vec3 step) { return Company::CanStepTo(*player, here + Vec2{step.x, step.z}); };
    // Either step ends at the same distance from the gift, measured along the camera's right. If
    // the player is already 0.25 to the right, the step is 0.75 to the right or 1.25 to the left.
    Vec3 step = right * (apart - already), toTheLeft = -right * (apart + already);
    // Right is preferred, and left is used only if right is blocked and left is open. If both are
    // blocked, the step to the right remains.
    if (!isRoomAfter(step) && isRoomAfter(toTheLeft)) step = toTheLeft;
    // StepAwayFrom wants a point to move away from. The point opposite the target, place - step,
    // turns this into a move along step.
    player->object->GetInChildren<CharacterAvoidance>()->StepAwayFrom(place - step, Length(step));
    if (!GUIUtil::IsInScreen(place)) GameManager->Scene->CameraController->SetLookAtTarget(place);
}
}
