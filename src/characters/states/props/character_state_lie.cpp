#include "characters/states/props/character_state_lie.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_idle.h"

static std::string LieClipName(PropActionPointDirection side, const char* phase) {
    using enum PropActionPointDirection;
    if (side == Unknown) return "";
    return std::string("lie") + (side == Left ? "_l_" : side == Right ? "_r_" : "_") + phase + "01";
}

CharacterStateLieStart::CharacterStateLieStart(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint,
    Action<> lieHandler, Action<> cancelHandler)
    : CharacterStateOnProp(LIE_START, cancelHandler), traitActionPoint(traitActionPoint), actionPoint(actionPoint),
      lieHandler(lieHandler) {}

Routine CharacterStateLieStart::Run() {
    SendToProp(traitActionPoint, "OnLieStart");
    character->shadow = false;
    YIELD(PlayClip(LieClipName(traitActionPoint->GetDirection(actionPoint), "start")));
    PlaceOnSocket(traitActionPoint, actionPoint);
    canceled = false;
    manager->ChangeState(New<CharacterStateLieIdle>(lieHandler, cancelHandler), true);
}

CharacterStateLieIdle::CharacterStateLieIdle(Action<> lieHandler, Action<> cancelHandler)
    : CharacterStateOnProp(LIE_IDLE, cancelHandler), lieHandler(lieHandler) {}

void CharacterStateLieIdle::Enter() {
    SendToProp(character->GetOccupyingProp(), "OnLieIdle");
    character->ChangeCharacterAnimation("lie_idle01", reset, false);
}

Routine CharacterStateLieIdle::Run() {
    YIELD(WaitForSeconds(0.3f));
    canceled = false;
    Call(lieHandler);
}

CharacterStateLieEnd::CharacterStateLieEnd(
    Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint, Action<> unlieHandler)
    : CharacterStateOffProp(LIE_END, traitActionPoint, actionPoint, unlieHandler) {}

Routine CharacterStateLieEnd::Run() {
    YIELD(PlayClip(LieClipName(endDir, "end")));
    character->shadow = true;
    manager->ChangeState(New<CharacterStateIdle>(), true);
}
