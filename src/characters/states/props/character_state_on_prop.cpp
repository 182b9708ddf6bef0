/*
 * Moves a character's model onto or off a prop while a clip plays, and keeps the prop's occupation
 * in step with the states. Getting on ends with PlaceOnProp and a change to the next state;
 * getting off ends with the idle state, and Leave does the cleanup. The flag `canceled` decides
 * whether leaving an on-prop state frees the prop, so it must be cleared before any change of
 * state that should keep it.
 */
#include "characters/states/props/character_state_on_prop.h"
#include "characters/attachments/character_shadow.h"
#include "characters/base/character_base.h"
#include "characters/presence/character_net_sync.h"
#include "characters/states/character_state_idle.h"
#include "engine/animation/smoothing.h"

std::string PropClipName(const std::string& kind, PropActionPointDirection side, const char* phase) {
    using enum PropActionPointDirection;
    if (side == Unknown) return "";
    // "sit", Left and "start" give "sit_l_start01". The front side has no letter: "sit_start01".
    return kind + (side == Left ? "_l_" : side == Right ? "_r_" : "_") + phase + "01";
}

void CharacterStateWithProp::SendMessageToProp(Ptr<Component> part, std::string_view method) {
    // Without a part, or without a PhysicalObject above it, nothing is sent.
    if (auto prop = part ? part->object->GetInParents<PhysicalObject>() : nullptr) prop->object->Send(method);
}

void CharacterStateWithProp::HideShadow() {
    if (auto shadow = character->Get<CharacterShadow>()) shadow->HideShadow();
}

Ref<Wait> CharacterStateWithProp::PlayWholeClip(const std::string& animSet, const std::string& clip) {
    float seconds = character->ChangeCharacterAnimation(animSet, clip, /*reset=*/false, /*allowSameAnim=*/false);
    return WaitForSeconds(seconds + CharacterBase::CrossFadeTime);
}

static float ProgressWithin(float progress, Vec2 stretch) {
    // For the stretch 0.35 to 0.75, a progress of 0.55 gives 0.5. A progress of 0.2 gives -0.375
    // before smoothing, so this relies on SmoothStep to clamp.
    return SmoothStep(0, 1, (progress - stretch.x) / (stretch.y - stretch.x));
}

Routine CharacterStateWithProp::PlayClipTowards(std::string clip, Fn<Pose()> goal, Way way) {
    // Start and end of both movements, as parts of the clip. The character turns its back to the seat before it hops
    // on, and turns away after it has hopped off.
    const Vec2 moving = way == Way::On ? Vec2{0.35f, 0.75f} : Vec2{0.25f, 0.65f};
    const Vec2 turning = way == Way::On ? Vec2{0, 0.45f} : Vec2{0.45f, 0.95f};
    float seconds = Play(clip) + CharacterBase::CrossFadeTime;
    auto figure = character->RootBone();
    if (!figure) {
        // Without a root bone there is nothing to move, but the wait stays the same, so the
        // caller's next step comes at the usual time.
        YIELD(WaitForSeconds(seconds));
        co_return;
    }
    character->SwingModelWith(nullptr);
    Pose start{figure->WorldPosition(), figure->WorldAngles()};
    auto clipEnded = WaitForSeconds(seconds);
    // Begun by hand, because the loop polls this wait while it yields once per frame.
    clipEnded->Begin();
    for (double begin = Time::now; !clipEnded->Done();) {
        float progress = float(Time::now - begin) / seconds;
        // Asked anew in each frame, so the model follows a moving seat. The start pose stays
        // fixed.
        Pose end = goal();
        figure->SetWorldPosition(Lerp(start.position, end.position, ProgressWithin(progress, moving)));
        // Only the turn around the vertical axis is blended; the other two angles are set to 0.
        figure->SetWorldAngles(
            {0, LerpAngle(start.eulerAngles.y, end.eulerAngles.y, ProgressWithin(progress, turning)), 0});
        YIELD();
    }
}

// ---- getting on

void CharacterStateOnProp::Leave() {
    if (!canceled) return;
    // The prop is freed first, so the cancel handler may already give it to somebody else.
    character->UnoccupyProp();
    Call(cancelHandler);
}

void CharacterStateOnProp::ContinueWith(Ref<CharacterState> next) {
    // Must come before the change, which leaves this state: with the flag still set, Leave would
    // free the prop that the next state needs.
    canceled = false;
    manager->ChangeState(next, /*reset=*/true);
}

Routine CharacterStateOnProp::GetOnto(Ptr<TraitPropActionPoint> prop, Ptr<SceneObject> actionPoint, std::string clip) {
    HideShadow();
    auto socket = prop->GetSocketPoint(actionPoint);
    YIELD(PlayClipTowards(clip, [=] { return CharacterBase::ModelPoseOn(prop, socket); }, Way::On));
    character->PlaceOnProp(prop, socket);
}

// ---- getting off

void CharacterStateOffProp::Enter() {
    endDir = traitActionPoint->GetDirection(actionPoint);
    Pose end = character->GetEndActionPoint(traitActionPoint, actionPoint);
    endPos = end.position;
    endAngle = end.eulerAngles.y;
}

Routine CharacterStateOffProp::GetOff(std::string clip) {
    // Copies the end point when the routine starts, so a derived Enter must have finished
    // adjusting it. The height comes from the character, not from the end point.
    const Pose beside{{endPos.x, character->currentHeight, endPos.z}, {0, endAngle, 0}};
    YIELD(PlayClipTowards(clip, [=] { return beside; }, Way::Off));
    BecomeIdleAtOnce();
}

void CharacterStateOffProp::BecomeIdleAtOnce() { manager->ChangeState(New<CharacterStateIdle>(), /*reset=*/true); }

void CharacterStateOffProp::Leave() {
    character->UnoccupyProp();
    character->PlaceBesideProp(endPos, endAngle);
    if (auto sync = character->Get<CharacterNetSync>()) sync->ClearDirty();
    Call(handler);
    SendMessageToProp(traitActionPoint, message);
}
