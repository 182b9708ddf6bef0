/*
 * Plays idle, walk and run clips on a character's tail. OnLoadPool finds the character among the
 * parents and copies the clips for its gender; Update then compares the character's animation
 * state with the last one and changes the clip only when they differ. Without a character or a
 * trait, OnLoadPool stops early.
 */
#include "characters/attachments/character_tail.h"
#include "characters/base/character_helper.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/render/mesh_renderer.h"
#include "foundation/log/log_channels.h"
#include "world/traits/character_traits.h"

COMPONENT(CharacterTail, Component)

static Ptr<ClipPlayer> ClipsOfTail(const TraitCharacterTail& tail) {
    using enum E_BUNDLE_TYPE;
    // A negative bundle number selects the common animation bundle. Zero or more selects the
    // equipment bundle of that number, with the set below "Animations/".
    auto set = PrototypeOf(tail.bundleNumber < 0 ? ResourceHelper::LoadTemplate(CharacterAnimation, 0, tail.animSetName)
                                                 : ResourceHelper::LoadTemplate(CharacterEquipment, tail.bundleNumber,
                                                       "Animations/" + tail.animSetName));
    return set ? set->Get<ClipPlayer>() : nullptr;
}

void CharacterTail::OnLoadPool() {
    actor = object->GetInParents<CharacterBase>();
    auto trait = Get<TraitCharacterTail>();
    if (!actor || !trait) return;
    gender = actor->Gender();
    meshRenderer = object->GetInChildren<SkinnedMeshRenderer>();
    tailAnim = GetOrAdd<ClipPlayer>();
    // Copies the clips each time, because a tail from the pool may have belonged to a character of another gender.
    clipNames = CharacterBase::CopyAnims(tailAnim, ClipsOfTail(*trait), gender);
    // Matches the clip started on the next line, so Update doesn't start it a second time for a
    // character that is idle.
    lastAnimState = CharacterAnimState::Idle;
    PlayAnim("idle01");
}

void CharacterTail::Update() {
    if (!actor || !tailAnim) return;
    using enum CharacterAnimState;
    auto state = actor->GetAnimState();
    bool sits = state == Idle && CharacterHelper::IsPropAttachedState(actor->GetCurrentCharacterState());
    if (meshRenderer) meshRenderer->SetEnabled(!sits);
    // Stores the new state in any case. States other than Walk and Run use the idle clip.
    if (std::exchange(lastAnimState, state) != state)
        PlayAnim(state == Walk ? "walk01" : state == Run ? "run01" : "idle01");
}

void CharacterTail::PlayAnim(const std::string& clipName) {
    constexpr float fadeSeconds = 0.3f;
    // Prefers the clip found through the gender's short name, and falls back to the plain name.
    auto clip = tailAnim->State(At(clipNames, CharacterBase::GetShortAnimName(gender, clipName)));
    if (!clip) clip = tailAnim->State(clipName);
    if (!clip) return DCon::LogWarning("No clip - " + clipName);
    if (!tailAnim->IsPlaying())
        tailAnim->Play(clip->name);
    else if (clip->Wrap() == WrapMode::Loop || clip->time == 0)
        tailAnim->CrossFade(clip->name, fadeSeconds);
}
