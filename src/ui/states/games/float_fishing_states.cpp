/*
 * Brings the player from the choice of a fishing spot to the cast, and later shows the fish.
 * TryFishing starts a chain of callbacks: walk, turn, request to the server, cast. A step that
 * can't go on calls StopFishing, which leaves the state, and Leave then cleans up whatever the
 * chain had begun. After the cast, the character's own states lead, and Update only follows them
 * to run the gauge and to notice the end.
 */
#include "ui/states/games/float_fishing_states.h"
#include "characters/attachments/fishingrod.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/work/character_state_fishing.h"
#include "core/config/game_config.h"
#include "core/jobs/job_helper.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "features/fishing/fishing_result_widget.h"
#include "features/main_hud/locators/avatar_locator_widget.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/fish.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "requests/games/fishing_requests.h"
#include "state/avatar/fishing_records.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/fish/waters.h"

static void StopFishing() { UIManager::Instance().ChangeToBasicState(); }

// ---- the throw

// Doesn't call the base class, so that the drag continues with the touch settings of normal play.
void UIStateFishingFloatThrow::Enter() {
    player = StateSteps::PlayersCharacter();
    StateSteps::ShowOnlyTopHud();
    SetUpGauge();
}

void UIStateFishingFloatThrow::SetUpGauge() {
    constexpr float biteAndFight = 3; // seconds that the bite and the fight take
    auto grade = FishingRecords::MyGrade();
    // This is an estimate for the gauge only. With a nibble time of 4 and a pull time of 5, the
    // gauge would run for 4 + 5 + 3 = 12 seconds.
    totalProgressTime = grade->FishNibbleTime + grade->FishPullTime + biteAndFight;
    gaugeSlider = AvatarLocatorWidget::FindOrCreateFor(player)->GetFishingSlider();
    // Update only writes FishingNow and RemainTime. These two subscriptions turn the changes into
    // what the player sees.
    FishingNow.Subscribe(this, [this](bool runs) { gaugeSlider->SetActive(runs); });
    RemainTime.Subscribe(this, [this](float seconds) {
        // The exact comparison works because Update limits the remaining time to 0 with std::max.
        if (seconds == 0) gaugeSlider->SetActive(false);
        gaugeSlider->object->GetInChildren<TextLabel>()->text =
            ToNumberString(seconds, "N2") + StringUtil::GetUIString("Time_Sec");
    });
}

void UIStateFishingFloatThrow::Update() {
    UIStateBase::Update();
    // Without hasCast, the state would end during the walk to the shore, when the character isn't
    // in a fishing state yet.
    if (hasCast && !Fishingrod::IsFishing(player->GetCurrentCharacterState())) return StopFishing();
    // Once set, FishingNow stays true, so the gauge keeps running even if the rod no longer
    // reports the start.
    if (auto rod = Fishingrod::Of(player); rod && rod->CanFishTimeStart()) FishingNow = true;
    if (!FishingNow) return;
    fishingTime += Time::delta;
    gaugeSlider->value = fishingTime / totalProgressTime;
    RemainTime = std::max(totalProgressTime - fishingTime, 0.f);
}

void UIStateFishingFloatThrow::Leave() {
    UIManager::Instance().DeselectObject();
    UIStateBase::Leave();
    if (player) CancelCast();
}

void UIStateFishingFloatThrow::CancelCast() {
    using enum E_CHARACTER_STATE;
    // These states lead to their own end. Putting the rod away here would cut them short.
    bool endsByItself = player->IsInState({FISHING_NICE, FISHING_STORAGE, FISHING_CANCEL});
    if (endsByItself) return;
    Fishingrod::PutAway(player, /*playAnim=*/false);
    // The character may not have begun to fish, for example if the state is left during the walk.
    // It then keeps the state that it is in.
    if (Fishingrod::IsFishing(player->GetCurrentCharacterState())) player->ChangeState(New<CharacterStateIdle>());
}

void UIStateFishingFloatThrow::TryFishing(Ptr<SceneObject> spot) {
    if (DataManager::Instance().MyAvatar->Stuff->FindItemByRefID(fishingFloatRefID) != 0) return DoFishing(spot);
    auto lacking = New<Orvo::MaterialItem>();
    lacking->ItemRef = fishingFloatRefID;
    lacking->Count = 1;
    // The purchase can take a while, so DoFishing checks again whether the spot still exists.
    Action<> bought = WhileCurrent([self = Ptr(this), spot] { self->DoFishing(spot); });
    WidgetManager::Instance().CrystalPayment(lacking, bought, WhileCurrent(StopFishing));
}

// Tries points at 1.5, 3 and 4.5 units from the spot and stops at the first that isn't in water,
// so that the goal never lies beyond a strip of land. If 3 is water and 4.5 is land, the goal is 3
// units from the spot. If even 1.5 is land, it is the spot itself.
Vec3 UIStateFishingFloatThrow::FindShortMoveToPosition(Vec3 playerPos, Vec3 fishingSpot) {
    constexpr int steps = 3;
    constexpr float stepLength = 1.5f;
    Vec3 goal = fishingSpot;
    for (int step = 1; step <= steps; ++step) {
        Vec3 candidate = fishingSpot + Normalized(playerPos - fishingSpot) * (stepLength * float(step));
        if (!HabitatAt(candidate)) break;
        // Keeps the height of the spot, because the direction to the player may also lead up or
        // down.
        goal = {candidate.x, fishingSpot.y, candidate.z};
    }
    return goal;
}

// Sends the player to the shore, and casts from wherever the walk ends, unless that is too far from the spot.
void UIStateFishingFloatThrow::DoFishing(Ptr<SceneObject> spot) {
    if (!spot) return StopFishing();
    spotPosition = spot->WorldPosition();
    spotEffect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_FishingSpot", nullptr);
    spotEffect->SetWorldPosition(spotPosition);
    DestroyOnLeave(spotEffect);
    Action<> turn = [step = WhileCurrent([self = Ptr(this)] { self->TurnAndRequestFish(); })] {
        JobHelper::Push(step);
    };
    // The same action serves for arrival and for failure. A walk that is blocked therefore still
    // leads to the turn, where the distance decides whether the player can cast.
    player->MoveTo(FindShortMoveToPosition(player->object->WorldPosition(), spotPosition), 0, turn, turn,
        ReleasePropOptions::None, MoveToOptions::AcceptNearby);
}

void UIStateFishingFloatThrow::TurnAndRequestFish() {
    constexpr float longestCast = 17;
    const bool isTooFar = Length(spotPosition - player->object->WorldPosition()) > longestCast;
    // A tutorial allows any distance, because it would only ask the player to fish again.
    if (isTooFar && !UIManager::Instance().IsTutorialMode()) return StopFishing();
    Action<> ask = WhileCurrent([self = Ptr(this)] { self->RequestFish(); });
    // A turn that is cut short must also go on to the request, or the state would wait without
    // end.
    player->TurnTo(spotPosition, ask, ask);
}

void UIStateFishingFloatThrow::RequestFish() {
    auto keepnet = LockStorage->Keepnet;
    // Holds the keepnet until the request releases it through Unlock. An early return between here
    // and SendFishing would leave it locked.
    if (!keepnet->TryLock()) return StopFishing();
    UIManager::Instance().ClearFishingTarget();
    CharacterHelper::EquipTool(
        player, Row<Blueprint::Equipment>(GameConfig::Contents::ItemRefID_Fishrod), /*playAnim=*/true);
    // A spot that lies in no known water counts as sea.
    auto habitat = HabitatAt(spotPosition).value_or(Blueprint::FishHabitat::Sea);
    // An answer that takes too long ends the fishing in place of the cast.
    Action<> cast = WithTimeout(StopFishing, [self = Ptr(this), habitat] { self->Cast(habitat); });
    NetworkHelper::SendFishing(fishingFloatRefID, habitat)
        ->Unlock(keepnet)
        ->OnSuccess(WhileCurrent(cast))
        ->OnFailure(WhileCurrent(StopFishing));
}

void UIStateFishingFloatThrow::Cast(Blueprint::FishHabitat habitat) {
    // The server's answer has put the fish into the keepnet by now. The cast already knows the
    // result, and gets 0 if the net is empty.
    auto caught = FishingRecords::FirstFishInKeepnet();
    CharacterStateFishingCasting::Cast cast{spotPosition, caught ? caught->FishRef : 0, habitat, spotEffect};
    // Belongs together with the ChangeState below: from now on, Update leaves the UI state as soon
    // as the character isn't fishing.
    hasCast = true;
    player->ChangeState(New<CharacterStateFishingCasting>(cast));
}

// ---- the result

UIStateFishingResult::UIStateFishingResult(Ref<Orvo::FishKeepnet> fish, bool isFinishNet)
    : UIStateBase(UIState::FishingResult), fish(std::move(fish)), isFinishNet(isFinishNet) {}

UIStateFishingResult::~UIStateFishingResult() = default;

Ref<UIStateFishingResult> UIStateFishingResult::OfKeepnet(bool isFinishNet) {
    return New<UIStateFishingResult>(FishingRecords::FirstFishInKeepnet(), isFinishNet);
}

void UIStateFishingResult::Enter() {
    UIStateBase::Enter();
    StateSteps::ShowOnlyTopHud();
    ShowBackscreenUntilLeft(nullptr, /*dimBackground=*/true);
    auto screen = As<FishingResultWidget>(ShowUntilLeft(FishingResultWidget::Id));
    screen->isFinishNet = isFinishNet;
    // With an empty net, the screen still opens, but gets no fish to show.
    if (!fish) return;
    screen->fishRefID = fish->FishRef;
    screen->fishGrade = fish->FishGrade;
    screen->fishSize = fish->FishSize;
}

void UIStateFishingResult::Update() {
    UIStateBase::Update();
    if (auto angler = StateSteps::PlayersCharacter(); angler && !isFinishNet) HideWhatCovers({angler->object});
}

void UIStateFishingResult::Leave() {
    UIStateBase::Leave();
    StateSteps::PlayPopSound();
}
