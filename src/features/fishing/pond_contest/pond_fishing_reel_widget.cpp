/*
 * Turns presses and releases of a wheel into commands for the player's rod, and animates the wheel
 * to match. Both pass through TurnTo, which accepts them only if the rod can take them, and tells
 * the other players in a multiplayer game. OnUpdateState polls the rod: it starts the bite effect
 * when the wheel becomes usable, and returns the state to Undefined when it no longer is.
 */
#include "features/fishing/pond_contest/pond_fishing_reel_widget.h"
#include "characters/attachments/pond_fishingrod.h"
#include "characters/players/player_character.h"
#include "characters/presence/character_net_sync.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_touches.h"
#include "features/rewards/floating_pond_message.h"
#include "requests/social/peer_routes.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"

COMPONENT(PondFishingReelWidget, PopupBaseType1, (), (OnPressWheel, OnReleaseWheel))

static constexpr float RestingAlpha = 0.5f;

// Looks the rod up on each call instead of keeping a pointer. The result can be null, so check it,
// or use it only after TurnTo has returned true.
static Ptr<PondFishingrod> RodOfPlayer() { return PondFishingrod::Of(StateSteps::PlayersCharacter()); }

float& PondFishingReelWidget::Alpha() { return Get<LayerPanel>()->alpha; }

void PondFishingReelWidget::OnUpdateView() {
    constexpr float height = 10, seconds = 0.4f;
    SetKnobSprite(false);
    highlight->SetActive(false);
    Alpha() = RestingAlpha;
    StopBouncing();
    // The ID is kept so that StopBouncing can cancel this endless tween without touching the
    // others on viewTransform.
    bounceTweenID = Tween::Move(viewTransform, {0, height, 0}, seconds, TweenType::easeOutQuad).PingPong();
}

void PondFishingReelWidget::HideReel() {
    baseWheel->SetActive(false);
    wheel->SetActive(false);
}

void PondFishingReelWidget::HideAfterCast() {
    constexpr float pause = 1;
    hasCastEnded = true;
    Alpha() = RestingAlpha;
    HideAfter(pause);
}

// Returns false for a short tap, because it may be meant for something behind the reel.
bool PondFishingReelWidget::IsHeld() const {
    constexpr double longestTap = 0.25;
    auto finger = UITouches->FindTouchOn(wheel);
    return finger && Time::unscaled - finger->pressedAt > longestTap;
}

void PondFishingReelWidget::SetKnobSprite(bool on) {
    knobOn->SetActive(on);
    knobOff->SetActive(!on);
}

// ---- the finger

void PondFishingReelWidget::OnPressWheel() {
    if (!StartPulling()) return;
    if (auto prompt = WidgetManager::Instance().Get<FloatingPondMessage>()) prompt->Hide(PondAlertMessageType::Pull);
}

bool PondFishingReelWidget::StartPulling() {
    // If this succeeds, the rod exists, which is why it is used below without a null check.
    if (!TurnTo(ReelState::Pull)) return false;
    rotateTime = 0;
    highlight->SetActive(true);
    RodOfPlayer()->PressWheel();
    return true;
}

void PondFishingReelWidget::OnReleaseWheel() {
    if (TurnTo(ReelState::Release)) RodOfPlayer()->ReleaseWheel();
}

bool PondFishingReelWidget::TurnTo(ReelState next) {
    using enum Orvo::E_CHARACTER_STATE;
    auto rod = RodOfPlayer();
    // Refusing the current state means that repeated presses send one message and call the rod
    // once.
    if (!rod || !rod->CanPressWheel() || state == next) return false;
    state = next;
    bool pulls = next == ReelState::Pull;
    SetKnobSprite(pulls);
    if (GameManager->NetSync == NetSyncMode::Multi)
        NetworkHelper::P2P::SendPondFishing(rod->actor->Get<CharacterNetSync>()->GetCurrentSyncID(),
            Name(pulls ? POND_FISHING_PULL : POND_FISHING_RELEASE), /*fishRef=*/0, /*fishSize=*/0);
    return true;
}

// ---- appearance

void PondFishingReelWidget::OnUpdateState() {
    if (hasCastEnded && IsHeld()) HideAfterCast(); // the reel hides a second after the player lets go
    if (state != ReelState::Undefined) Spin();
    auto rod = RodOfPlayer();
    bool isLive = rod && rod->CanPressWheel();
    // The alpha doubles as a flag: PlayBiteEffect sets it to 1, so this block doesn't run again at
    // the next update.
    if (isLive && Alpha() < 1) {
        PlayBiteEffect();
        // If the player already holds the reel, pulls without hiding the prompt, which also says when to let go.
        if (UITouches->FindTouchOn(wheel)) StartPulling();
    }
    // Without this reset, TurnTo would refuse the first press for the next fish if the last one
    // ended during a pull.
    if (!isLive && std::exchange(state, ReelState::Undefined) != ReelState::Undefined) SetKnobSprite(false);
}

void PondFishingReelWidget::Spin() {
    constexpr float degreesPerSecond = 560;
    bool pulls = state == ReelState::Pull;
    rotateTime += Time::unscaledDelta;
    baseWheel->position = {0, std::sin(rotateTime * 60) * 1.5f, 0};
    // The sine lies between -1 and 1, so the size swings between 1 and 1.1 during a pull.
    float size = pulls ? 1 + (std::sin(rotateTime * 20) + 1) * 0.05f : 1;
    baseWheel->scale = {size, size, size};
    // A frame of 0.02 seconds turns the wheel by 11.2 degrees, forwards for a pull and backwards
    // for a release.
    float degrees = (pulls ? 1.f : -1.f) * degreesPerSecond * Time::unscaledDelta;
    wheel->rotation = wheel->rotation * Quat::About({0, 0, 1}, degrees);
}

// Called when a fish bites.
void PondFishingReelWidget::PlayBiteEffect() {
    constexpr float size = 1.1f, seconds = 0.2f;
    Alpha() = 1;
    StopBouncing();
    // The bounce may have stopped at any height, so this brings the reel back to its resting
    // place.
    Tween::Move(viewTransform, {}, /*sec=*/0.1f);
    auto settle = [SELF] { Tween::Scale(viewTransform, {1, 1, 1}, seconds, TweenType::easeInCubic); };
    Tween::Scale(viewTransform, {size, size, size}, seconds, TweenType::easeOutCubic, settle);
}

// Leaves 0 behind, the field's initial value, so that a second call doesn't cancel the same ID
// again.
void PondFishingReelWidget::StopBouncing() { Tween::Cancel(std::exchange(bounceTweenID, 0)); }
