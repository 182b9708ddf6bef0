#include "characters/states/props/character_state_sit.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_idle.h"
#include "core/game/game_manager.h"
#include "world/cached_scene_objects.h"
#include "world/effects/prop_effects.h"

// "sunbed_l_start01"; empty when there is no such clip.
static std::string SitClipName(SitType seat, PropActionPointDirection side, const char* phase) {
    using enum PropActionPointDirection;
    if (side == Unknown || (seat == SitType::BenchTable && side != Front)) return "";
    const char* kind = seat == SitType::Recliner ? "sunbed" : seat == SitType::BenchTable ? "bench" : "sit";
    return std::string(kind) + (side == Left ? "_l_" : side == Right ? "_r_" : "_") + phase + "01";
}

static SitType SitTypeOf(Ptr<TraitPropActionPoint> seat) { return As<TraitPropActionPointSit>(seat)->sitType; }

CharacterStateSitStart::CharacterStateSitStart(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint,
    Action<> sitHandler, Action<> cancelHandler)
    : CharacterStateOnProp(SIT_START, cancelHandler), traitActionPoint(traitActionPoint), actionPoint(actionPoint),
      sitHandler(sitHandler) {}

Routine CharacterStateSitStart::Run() {
    SendToProp(traitActionPoint, "OnSitStart");
    character->shadow = false;
    auto sitType = SitTypeOf(traitActionPoint);
    YIELD(PlayClip(SitClipName(sitType, traitActionPoint->GetDirection(actionPoint), "start")));
    PlaceOnSocket(traitActionPoint, actionPoint);
    canceled = false;
    manager->ChangeState(New<CharacterStateSitIdle>(sitType, sitHandler, cancelHandler), true);
}

CharacterStateSitIdle::CharacterStateSitIdle(SitType sitType, Action<> sitHandler, Action<> cancelHandler)
    : CharacterStateOnProp(SIT_IDLE, cancelHandler), sitType(sitType), sitHandler(sitHandler) {}

void CharacterStateSitIdle::Enter() {
    if (auto prop = character->GetOccupyingProp()) SendToProp(prop, "OnSitIdle");
    character->ChangeCharacterAnimation(SitClipName(sitType, PropActionPointDirection::Front, "idle"), reset, false);
}

Routine CharacterStateSitIdle::Run() {
    YIELD(WaitForSeconds(0.3f));
    canceled = false;
    if (auto prop = character->GetOccupyingProp(); prop && sitType == SitType::Swing) {
        auto swing = prop->Get<TraitPropFXActorSwing>();
        character->object->SetParent(swing->swingPart);
        swing->Play();
    }
    Call(sitHandler);
}

void CharacterStateSitIdle::Leave() {
    CharacterStateOnProp::Leave();
    if (canceled || sitType != SitType::Swing) return;
    if (auto prop = character->GetOccupyingProp())
        if (auto swing = prop->Get<TraitPropFXActorSwing>()) swing->Stop();
}

CharacterStateSitEnd::CharacterStateSitEnd(
    Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint, Action<> unsitHandler)
    : CharacterStateOffProp(SIT_END, traitActionPoint, actionPoint, unsitHandler) {}

void CharacterStateSitEnd::Enter() {
    CharacterStateOffProp::Enter();
    sitType = SitTypeOf(traitActionPoint);
}

Routine CharacterStateSitEnd::Run() {
    if (sitType == SitType::Swing && traitActionPoint->object->Active())
        if (auto swing = traitActionPoint->Get<TraitPropFXActorSwing>())
            while (swing && swing->IsSwingMove()) YIELD();
    YIELD(PlayClip(SitClipName(sitType, endDir, "end")));
    character->shadow = true;
    manager->ChangeState(New<CharacterStateIdle>(), true);
}

void CharacterStateSitEnd::Leave() {
    character->object->SetParent(GameManager->Scene->CharacterGroup); // off the swing
    GetOff(sitType == SitType::BenchTable ? 90 : 180, "OnSitEnd");
}
