#include "characters/states/props/character_state_sit.h"
#include "characters/base/character_base.h"
#include "world/effects/trait_prop_fx_actor_swing.h"

static std::string SitClipName(SitType seat, PropActionPointDirection side, const char* phase) {
    if (seat != SitType::BenchTable) return PropClipName(seat == SitType::Recliner ? "sunbed" : "sit", side, phase);
    return side == PropActionPointDirection::Front ? PropClipName("bench", side, phase) : "";
}

static SitType SitTypeOf(Ptr<TraitPropActionPoint> seat) { return As<TraitPropActionPointSit>(seat)->sitType; }

CharacterStateSitStart::CharacterStateSitStart(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint,
    Action<> sitHandler, Action<> cancelHandler)
    : CharacterStateOnProp(SIT_START, cancelHandler), traitActionPoint(traitActionPoint), actionPoint(actionPoint),
      sitHandler(sitHandler) {}

Routine CharacterStateSitStart::Run() {
    SendToProp(traitActionPoint, "OnSitStart");
    auto sitType = SitTypeOf(traitActionPoint);
    auto side = traitActionPoint->GetDirection(actionPoint);
    YIELD(GetOnto(traitActionPoint, actionPoint, SitClipName(sitType, side, "start")));
    HandOverTo(New<CharacterStateSitIdle>(sitType, sitHandler, cancelHandler));
}

CharacterStateSitIdle::CharacterStateSitIdle(SitType sitType, Action<> sitHandler, Action<> cancelHandler)
    : CharacterStateOnProp(SIT_IDLE, cancelHandler), sitType(sitType), sitHandler(sitHandler) {}

void CharacterStateSitIdle::Enter() {
    SendToProp(character->GetOccupyingProp(), "OnSitIdle");
    HideShadow();
    PlayOnEnter(SitClipName(sitType, PropActionPointDirection::Front, "idle"));
}

Routine CharacterStateSitIdle::Run() {
    YIELD(WaitForSeconds(SettleSeconds));
    canceled = false;
    if (auto seat = character->GetOccupyingProp(); seat && sitType == SitType::Swing) {
        swing = seat->Get<TraitPropFXActorSwing>();
        character->SwingFigureWith(swing->swingPart);
        swing->Play();
    }
    Call(sitHandler);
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
    if (sitType == SitType::Swing && traitActionPoint->object->Active())
        for (auto swing = traitActionPoint->Get<TraitPropFXActorSwing>(); swing && swing->IsSwingMove();) YIELD();
    YIELD(GetOff(SitClipName(sitType, endDir, "end")));
}
