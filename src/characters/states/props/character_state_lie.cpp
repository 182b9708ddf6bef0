/*
 * Gets a character onto a prop to lie down, lets it rest and gets it off again. LieStart plays the
 * clip for the side it comes from and hands both handlers to LieIdle, which calls `lieHandler`
 * after a short rest. LieEnd is started from outside and leaves the cleanup to its base.
 */
#include "characters/states/props/character_state_lie.h"
#include "characters/base/character_base.h"

CharacterStateLieStart::CharacterStateLieStart(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint,
    Action<> lieHandler, Action<> cancelHandler)
    : CharacterStateOnProp(LIE_START, cancelHandler), traitActionPoint(traitActionPoint), actionPoint(actionPoint),
      lieHandler(lieHandler) {}

Routine CharacterStateLieStart::Run() {
    SendMessageToProp(traitActionPoint, "OnLieStart");
    auto side = traitActionPoint->GetDirection(actionPoint);
    YIELD(GetOnto(traitActionPoint, actionPoint, PropClipName("lie", side, "start")));
    ContinueWith(New<CharacterStateLieIdle>(lieHandler, cancelHandler));
}

CharacterStateLieIdle::CharacterStateLieIdle(Action<> lieHandler, Action<> cancelHandler)
    : CharacterStateOnProp(LIE_IDLE, cancelHandler), lieHandler(lieHandler) {}

void CharacterStateLieIdle::Enter() {
    SendMessageToProp(character->GetOccupyingProp(), "OnLieIdle");
    HideShadow();
    PlayOnEnter("lie_idle01");
}

Routine CharacterStateLieIdle::Run() {
    YIELD(WaitForSeconds(SettleSeconds));
    // Cleared before the handler, which may change the state: Leave would otherwise free the prop
    // and report a cancel.
    canceled = false;
    Call(lieHandler);
}

CharacterStateLieEnd::CharacterStateLieEnd(
    Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint, Action<> unlieHandler)
    : CharacterStateOffProp(LIE_END, traitActionPoint, actionPoint, unlieHandler, "OnLieEnd") {}

// `endDir` is set by the base's Enter, so that must have run before.
Routine CharacterStateLieEnd::Run() { return GetOff(PropClipName("lie", endDir, "end")); }
