/*
 * Plays a single cast at the pond, from the turn towards the water to the catch or the loss. Run
 * steps the routine Play, which goes through the cast, the bite and the fight in order, and stops
 * it once the character no longer fishes. The server's fish arrives on the side through
 * AttachFish, and Play waits until the rod has it. In the fight, the state of the reel is the
 * input, while hp and tension decide the outcome. Leave settles every end that isn't a catch.
 */
#include "ui/states/games/ui_state_pond_fishing.h"
#include "characters/attachments/pond_fishingrod.h"
#include "characters/base/character_base.h"
#include "characters/presence/character_net_sync.h"
#include "characters/states/character_state_idle.h"
#include "characters/states/work/character_state_pond_fishing.h"
#include "core/game/game_manager.h"
#include "engine/routine/running.h"
#include "engine/time/local_clock.h"
#include "features/fishing/pond_contest/pond_fishing_best_widget.h"
#include "features/fishing/pond_contest/pond_fishing_hp_widget.h"
#include "features/fishing/pond_contest/pond_fishing_rank_board_widget.h"
#include "features/fishing/pond_contest/pond_fishing_reel_widget.h"
#include "features/fishing/pond_contest/pond_fishing_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/floating_pond_message.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "net/net_message_context.h"
#include "protocol/constant.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "requests/games/pond_fishing_requests.h"
#include "requests/social/peer_routes.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/town_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/fish/pond_fish_object.h"

// Fight and AlertLoss compare the tension with this value for equality. That works because
// SetTension clamps to exactly this number.
static constexpr float BreakingTension = 100;

static Ptr<FloatingPondMessage> Prompt() { return WidgetManager::Instance().Get<FloatingPondMessage>(); }

UIStatePondFishing::UIStatePondFishing(
    Ptr<SceneObject> fishingSpotFX, Vec3 pondFishSpawnPoint, bool isGuideMode, bool isAutoMode)
    : UIStateBase(UIState::PondFishing), fishingSpotFX(fishingSpotFX), pondFishSpawnPoint(pondFishSpawnPoint),
      isGuideMode(isGuideMode), isAutoMode(isAutoMode) {}

// The values fill Rules by position, so their order must match the order of its fields.
UIStatePondFishing::Rules UIStatePondFishing::ReadRules() {
    using enum Blueprint::ConstantType;
    auto constant = BlueprintStorage::GetConstantInt;
    return {constant(PondFishingNibbleTimeMin), constant(PondFishingNibbleTimeMax),
        constant(PondFishingFishHealthFullTimeOut), float(constant(PondFishingFishHealth)),
        float(constant(PondFishingFishHealthDecrease)), float(constant(PondFishingFishHealthIncrease)),
        float(constant(PondFishingFishTensionIncrease))};
}

void UIStatePondFishing::Enter() {
    UIStateBase::Enter();
    DestroyOnLeave(fishingSpotFX);
    player = StateSteps::PlayersCharacter();
    StateSteps::HideDialog();
    if (auto hud = WidgetManager::Instance().Get<MainHUDWidget>())
        hud->ShrinkExceptTop(/*expandOthers=*/true, /*expandChat=*/isAutoMode);
    StateSteps::HideSideWidgets(/*questView=*/false, /*chatView=*/isAutoMode);
    StateSteps::ResetRangeEvents();
    if (!isGuideMode) ShowUntilLeft(PondFishingRankBoardWidget::Id);
    if (auto prompt = Prompt()) {
        prompt->ShowAutoButton(isAutoMode);
        prompt->Hide(PondAlertMessageType::Wait);
    }
}

void UIStatePondFishing::GiveUp() {
    // Must be set before the state changes, because Leave and EndFishing read it to tell giving up
    // from losing the fish.
    hasGivenUp = true;
    UIManager::Instance().ChangeToBasicState();
}

// ---- the cast

Routine UIStatePondFishing::Run() {
    // Play is stepped by hand so that the character is checked before each step. If the fishing is
    // interrupted, the rest of Play doesn't run, wherever it was waiting.
    auto play = New<Running>(Play());
    while (IsPlayerFishing() && play->Step()) YIELD();
    UIManager::Instance().ChangeToBasicState();
}

bool UIStatePondFishing::IsPlayerFishing() const {
    // Before the cast, the character is still turning and in no fishing state, so only its
    // existence counts.
    return player && (!hasCast || PondFishingrod::IsFishing(player->GetCurrentCharacterState()));
}

Ptr<PondFishingrod> UIStatePondFishing::Rod() const { return PondFishingrod::Of(player); }

Routine UIStatePondFishing::Play() {
    YIELD(Cast());
    RequestFish();
    ShowReel();
    while (!Rod() || !Rod()->IsFishAround()) YIELD();
    fish = Rod()->GetFishObject();
    // Larger fish have more health: a size of 1500 gives 1.5 times rules.fishHealth. The size is
    // known only after the rod has its fish, so this can't move above the wait.
    fullHp = hp = float(pondFishSize) / 1000 * rules.fishHealth;
    YIELD(AwaitPull());
    if (!isPulled) co_return;
    YIELD(Fight());
    castPayload = nullptr;
    // The line broke, the fish escaped or the contest closed. Run then leaves the state, and Leave
    // reports the loss.
    if (hp > 0) co_return;
    CatchFish();
    while (player->IsInState({POND_FISHING_CATCH})) YIELD();
}

Routine UIStatePondFishing::Cast() {
    player->TurnTo(fishingSpotFX->WorldPosition());
    while (player->IsInState({TURN})) YIELD();
    player->ChangeState(New<CharacterStatePondFishingCast>());
    // Set without a YIELD after ChangeState, so that IsPlayerFishing demands a fishing state only
    // once the character has been put into one.
    hasCast = true;
    while (player->IsInState({POND_FISHING_CAST})) YIELD();
    // The turn and the throw don't count towards the reported fishing time.
    fishingStartedAt = LocalClock::Now();
    Rod()->DropCork(fishingSpotFX->WorldPosition(), fishingSpotFX);
}

void UIStatePondFishing::RequestFish() {
    constexpr int guidesFish = 15000, guidesFishSize = 1500;
    // The guide's fish is fixed and comes at once, without the server.
    if (isGuideMode) {
        Rod()->AttachFishObject(guidesFish, pondFishSpawnPoint);
        pondFishRef = guidesFish;
        pondFishSize = guidesFishSize;
        return;
    }
    using Response = Ref<Orvo::PondFishingPlayBeginAck>;
    Action<> leave = [] { UIManager::Instance().ChangeToBasicState(); };
    Action<Response> take =
        WithTimeout(leave, [self = Ptr(this)](Response fish) { self->AttachFish(fish->FishRef, fish->FishSize); });
    NetworkHelper::SendPondFishingPlayBegin(/*sizeUpHit=*/0)
        ->OnSuccess(GetUIStateHostage(), take)
        ->OnFailure(GetUIStateHostage(), leave);
}

void UIStatePondFishing::AttachFish(int fishRef, int fishSize) {
    // Also protects SetHp, which divides by fullHp: a size of 0 would make that 0.
    if (!Row<Blueprint::Fish>(fishRef) || fishSize <= 0) return UIManager::Instance().ChangeToBasicState();
    Rod()->AttachFishObject(fishRef, pondFishSpawnPoint);
    pondFishRef = fishRef;
    pondFishSize = fishSize;
    bool isSeen = GameManager->NetSync == NetSyncMode::Multi;
    int64_t syncID = isSeen ? player->Get<CharacterNetSync>()->NextSyncID() : 0;
    Vec2 spot = MathFunctions::GetLogicPosByPhysicPos(/*isOutdoor=*/true, fishingSpotFX->WorldPosition());
    // Only in Multi mode is the cast sent to the other players. Otherwise, the same message is
    // just created, with 0 as its sync ID.
    castPayload = (isSeen ? NetworkHelper::P2P::SendPondFishingCast : NetworkHelper::P2P::NewPondFishingCast)(
        syncID, Name(POND_FISHING_CAST), fishRef, fishSize, player->currentPosition, spot);
}

void UIStatePondFishing::ShowReel() {
    if (!isGuideMode) ShowUntilLeft(PondFishingBestWidget::Id);
    WidgetManager::Instance().Destroy(PondFishingReelWidget::Id); // the reel of the previous cast may still exist
    reel = WidgetManager::Instance().Show<PondFishingReelWidget>();
    // In a tutorial, the reel is hidden immediately, because the tutorial's arrow points at it.
    UndoOnLeave([reel = reel, isTutorial = isGuideMode] {
        if (reel) isTutorial ? reel->Hide() : reel->HideAfterCast();
    });
    // The hidden reel still works: in auto mode, the code presses and releases its wheel, and
    // Fight reads its state as if the player had done so.
    if (isAutoMode) reel->HideReel();
}

// ---- the bite

Routine UIStatePondFishing::AwaitPull() {
    using enum E_POND_FISH_STATE;
    using enum PondFishingReelWidget::ReelState;
    // Each round is one bite. If the fish doesn't go on to shake, or stops shaking before the
    // player pulls, it swims around again and another bite follows.
    while (player->IsInState({POND_FISHING_HOLD}) && reel->GetReelState() == Undefined) {
        if (!FishIs(RUN_AROUND)) fish->ChangeState(New<PondFishStateRunAround>());
        YIELD(StateWaitForSeconds(float(Random::Range(rules.nibbleTimeMin, rules.nibbleTimeMax + 1))));
        fish->ChangeState(New<PondFishStateBite>(/*failed=*/false));
        while (FishIs(BITE)) YIELD();
        if (FishIs(SHAKE)) ShowGauges();
        while (FishIs(SHAKE) && !player->IsInState({POND_FISHING_PULL})) {
            if (isAutoMode) reel->OnPressWheel();
            YIELD();
            // Nothing has hurt the fish yet, so this measures how long the player fails to react.
            // On a timeout, isPulled stays false and Play ends. In guide mode, the fish keeps
            // waiting.
            if (UpdateFishEscape() && !isGuideMode) co_return;
        }
    }
    isPulled = true;
}

void UIStatePondFishing::ShowGauges() {
    gauges = As<PondFishingHPWidget>(ShowUntilLeft(PondFishingHPWidget::Id));
    // FillHP takes a share from 0 to 1, whereas FillTension takes the tension itself, from 0 to
    // 100.
    gauges->FillHP(1);
    gauges->FillTension(tension);
    auto prompt = Prompt();
    if (prompt && prompt->GetPondAlertMsgType() != PondAlertMessageType::Pull)
        prompt->Play(PondAlertMessageType::Release, "PondFishing_Alert_Success");
}

bool UIStatePondFishing::FishIs(E_POND_FISH_STATE state) const { return fish->GetCurrentPondFishState() == state; }

bool UIStatePondFishing::UpdateFishEscape() {
    // Counts only unbroken time at full health: a single frame of damage sets it back to 0. The
    // exact comparison works because hp gets back to fullHp by clamping.
    fishHealthFullTime = hp == fullHp ? fishHealthFullTime + Time::unscaledDelta : 0;
    return fishHealthFullTime >= float(rules.fullTimeOut);
}

// ---- the fight

bool UIStatePondFishing::IsContestOpen() { return DataManager::Instance().Town->PondFishing->IsStarted(); }

Routine UIStatePondFishing::Fight() {
    using enum PondFishingReelWidget::ReelState;
    // The seconds that the fish shook before the pull don't count against the player in the fight.
    fishHealthFullTime = 0;
    fish->ChangeState(New<PondFishStateNotResist>());
    while (isGuideMode || IsContestOpen()) {
        // Comes first, so that each round takes a frame and the changes below apply once per
        // frame.
        YIELD();
        if (UpdateFishEscape()) co_return;
        bool resists = FishIs(E_POND_FISH_STATE::RESIST);
        gauges->SetFishResist(resists);
        if (reel->GetReelState() == Pull)
            PullLine(resists);
        else if (reel->GetReelState() == Release)
            ReleaseLine(resists);
        // SetHp and SetTension clamp to these exact limits, so equality is enough.
        if (hp == 0 || tension == BreakingTension) co_return;
    }
}

void UIStatePondFishing::PullLine(bool resists) {
    constexpr float strainOfResistance = 2, strain = 0.5f, closeToBreaking = 0.05f;
    SetHp(hp - rules.healthDecrease * Time::unscaledDelta);
    // The pull that lands the fish adds no tension, so it can't break the line in the same frame.
    if (hp == 0) return;
    // Pulling against resistance strains the line four times as fast. With a tensionIncrease of
    // 20, it gains 40 a second and breaks after 2.5 seconds from 0, compared with 10 a second and
    // 10 seconds otherwise.
    SetTension(tension + rules.tensionIncrease * Time::unscaledDelta * (resists ? strainOfResistance : strain));
    // Auto mode lets go once the tension gauge comes within 0.05 of the health gauge: with health
    // at 0.6, from 0.55. As the fish weakens, it therefore lets go earlier.
    if (isAutoMode && resists && gauges->GetTensionValue() >= gauges->GetHPValue() - closeToBreaking)
        reel->OnReleaseWheel();
}

void UIStatePondFishing::ReleaseLine(bool resists) {
    constexpr float reliefOfResistance = 1, relief = 0.2f;
    SetHp(hp + rules.healthIncrease * Time::unscaledDelta);
    // Letting go helps five times as much while the fish resists: with a tensionIncrease of 20,
    // the line loses 20 a second, otherwise 4. The fish recovers equally fast in both cases.
    SetTension(tension - rules.tensionIncrease * Time::unscaledDelta * (resists ? reliefOfResistance : relief));
    if (isAutoMode && !resists) reel->OnPressWheel();
}

void UIStatePondFishing::SetHp(float value) {
    hp = std::clamp(value, 0.f, fullHp);
    gauges->FillHP(hp / fullHp);
}

void UIStatePondFishing::SetTension(float value) {
    tension = std::clamp(value, 0.f, BreakingTension);
    gauges->FillTension(tension);
    Rod()->SetTension(tension);
}

// ---- the end

void UIStatePondFishing::CatchFish() {
    // Tells Leave that there is no loss to report.
    isCatched = true;
    for (const char* tool : {PondFishingHPWidget::Id, PondFishingReelWidget::Id}) WidgetManager::Instance().Hide(tool);
    // Copies the position of the spot, which is destroyed a few lines below.
    CharacterStatePondFishingCatch::Fish caught{pondFishRef, pondFishSize, fishingSpotFX->WorldPosition()};
    // Play waits until the character is no longer in the catch state. Going idle here is what lets
    // it finish.
    Action<> cheered = [angler = player] { angler->ChangeState(New<CharacterStateIdle>()); };
    player->ChangeState(New<CharacterStatePondFishingCatch>(caught, cheered, /*leaveHandler=*/nullptr));
    Destroy(fishingSpotFX);
    if (isGuideMode) return;
    NetworkHelper::SendPondFishingPlayEnd(pondFishRef, pondFishSize, FishingSeconds(), /*lineTension=*/0, TicketRef());
    TellPeers(POND_FISHING_CATCH, pondFishRef, pondFishSize);
}

void UIStatePondFishing::Leave() {
    UIStateBase::Leave();
    if (!isCatched) EndFishing();
    auto prompt = Prompt();
    // A caught fish calls AskForManualCast itself, once it has flown to its place on the screen.
    if (prompt && (!isCatched || hasGivenUp)) prompt->AskForManualCast();
    WidgetManager::Instance().Hide(PondFishingWidget::Id);
}

void UIStatePondFishing::EndFishing() {
    // Without a fish, there is nothing to report, for example if the player left before the server
    // answered. Stopping auto mode by hand doesn't count as a miss either.
    bool isMissed = pondFishRef != 0 && !isGuideMode && !(isAutoMode && hasGivenUp);
    if (isMissed)
        NetworkHelper::SendPondFishingPlayMissed(
            pondFishRef, pondFishSize, FishingSeconds(), /*lineTension=*/0, TicketRef());
    // The rod may exist without a fish, because the fish is attached only when the answer arrives.
    if (auto rod = Rod(); rod && rod->GetFishObject()) {
        rod->GetFishObject()->StopSplashSound();
        rod->GetFishObject()->ChangeState(New<PondFishStateDisappear>());
    }
    // The character may already have gone on to something else, which must not be interrupted by
    // the cancel animation.
    if (player && PondFishingrod::IsFishing(player->GetCurrentCharacterState()))
        player->ChangeState(New<CharacterStatePondFishingCancel>(/*leaveHandler=*/nullptr));
    if (!isGuideMode) TellPeers(POND_FISHING_CANCEL);
    if (!hasGivenUp) AlertLoss();
}

void UIStatePondFishing::AlertLoss() const {
    auto& widgets = WidgetManager::Instance();
    if (tension == BreakingTension)
        widgets.Alert(AlertMessageType::Prohibition, "PondFishing_Alert_Fail");
    else
        widgets.Alert(
            AlertMessageType::Info, isGuideMode || IsContestOpen() ? "PondFishing_Missing" : "PondFishing_Finished");
}

// ---- reports about the cast

int UIStatePondFishing::FishingSeconds() const { return int((LocalClock::Now() - fishingStartedAt).Seconds()); }

int UIStatePondFishing::TicketRef() const {
    constexpr int autoFishingTicket = 3003;
    return isAutoMode ? autoFishingTicket : 0;
}

void UIStatePondFishing::TellPeers(Orvo::E_CHARACTER_STATE state, int fishRef, int fishSize) const {
    if (GameManager->NetSync != NetSyncMode::Multi || !player) return;
    // Uses the current ID, whereas AttachFish takes a new one for the cast.
    int64_t syncID = player->Get<CharacterNetSync>()->GetCurrentSyncID();
    NetworkHelper::P2P::SendPondFishing(syncID, Name(state), fishRef, fishSize);
}
