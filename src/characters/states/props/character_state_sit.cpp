#include "characters/states/props/character_state_sit.h"
#include "characters/base/character_base.h"
#include "world/effects/trait_prop_fx_actor_swing.h"

static std::string SitClipName(SitType seat, PropActionPointDirection side, const char* phase) {
    if (seat != SitType::BenchTable) return PropClipName(seat == SitType::Recliner ? "sunbed" : "sit", side, phase);
    return side == PropActionPointDirection::Front ? PropClipName("bench", side, phase) : "";
}

static SitType SitTypeOf(Ptr<TraitPropActionPoint> seat) { return As<TraitPropActionPointSit>(seat)->sitType; }

static Ptr<TraitPropFXActorSwing> SwingOf(Ptr<TraitPropActionPoint> seat) { // null: the seat doesn't swing
    return seat && SitTypeOf(seat) == SitType::Swing ? seat->Get<TraitPropFXActorSwing>() : nullptr;
}

// Stops the swing and waits until it has come to rest, because nobody should get on or off while it is moving.
// Meanwhile, the characters who sit on it don't start it again.
static Routine BringToRest(Ptr<TraitPropFXActorSwing> swing) {
    if (swing) swing->Stop();
    while (swing && swing->IsSwingMove()) YIELD();
}

CharacterStateSitStart::CharacterStateSitStart(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint,
    Action<> sitHandler, Action<> cancelHandler)
    : CharacterStateOnProp(SIT_START, cancelHandler), traitActionPoint(traitActionPoint), actionPoint(actionPoint),
      sitHandler(sitHandler) {}

Routine CharacterStateSitStart::Run() {
    SendMessageToProp(traitActionPoint, "OnSitStart");
    if (auto swing = SwingOf(traitActionPoint); swing && swing->IsSwingMove()) {
        Play("idle01");
        YIELD(BringToRest(swing));
    }
    auto sitType = SitTypeOf(traitActionPoint);
    auto side = traitActionPoint->GetDirection(actionPoint);
    YIELD(GetOnto(traitActionPoint, actionPoint, SitClipName(sitType, side, "start")));
    ContinueWith(New<CharacterStateSitIdle>(sitType, sitHandler, cancelHandler));
}

CharacterStateSitIdle::CharacterStateSitIdle(SitType sitType, Action<> sitHandler, Action<> cancelHandler)
    : CharacterStateOnProp(SIT_IDLE, cancelHandler), sitType(sitType), sitHandler(sitHandler) {}

void CharacterStateSitIdle::Enter() {
    SendMessageToProp(character->GetOccupyingProp(), "OnSitIdle");
    HideShadow();
    PlayOnEnter(SitClipName(sitType, PropActionPointDirection::Front, "idle"));
}

Routine CharacterStateSitIdle::Run() {
    YIELD(WaitForSeconds(SettleSeconds));
    canceled = false;
    auto seat = As<TraitPropActionPointSit>(character->GetOccupyingProp());
    auto kept = swing = SwingOf(seat);
    auto swingOn = [=] {
        if (!kept->IsSwingMove() && !seat->IsSomebodyGettingOnOrOff()) kept->Play();
    };
    if (kept) swingOn();
    Call(sitHandler); // may end this state
    while (kept) {    // restarts the swing when another character has got on or off
        YIELD();
        swingOn();
    }
}

void CharacterStateSitIdle::Leave() {
    CharacterStateOnProp::Leave();
    if (swing) swing->Stop();
}

CharacterStateSitEnd::CharacterStateSitEnd(
    Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint, Action<> unsitHandler)
    : CharacterStateOffProp(SIT_END, traitActionPoint, actionPoint, unsitHandler, "OnSitEnd") {}

void CharacterStateSitEnd::Enter() {
    CharacterStateOffProp::Enter();
    sitType = SitTypeOf(traitActionPoint);
    endAngle += sitType == SitType::BenchTable ? 90 : 180;
}

Routine CharacterStateSitEnd::Run() {
    // A character who gets up right after sitting down has already given up its place. The others then keep swinging,
    // so the character doesn't wait for the swing to stop.
    if (character->StillOccupies(traitActionPoint)) YIELD(BringToRest(SwingOf(traitActionPoint)));
    YIELD(GetOff(SitClipName(sitType, endDir, "end")));
}
