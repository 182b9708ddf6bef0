/*
 * Gets a ClipPlayer ready and then plays clips on it. SetUp runs once per component, finds or
 * creates the player, adds the extra clips and hands over to the subclass through OnClipsReady.
 * The player stays null if none is found, so the other methods ask HasClip before they use it.
 */
#include "characters/looks/setup_animation.h"
#include "characters/base/character_base.h"
#include "characters/looks/equip_parts.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "foundation/math/random.h"

using ClipInfo = SetupAnimationSequence::ClipInfo;
FIELDS(ClipInfo, clipName, time)
COMPONENT(SetupAnimationBase, Component, (animation, animSet))
COMPONENT(SetupAnimation, SetupAnimationBase, (playClip))
COMPONENT(SetupAnimationSequence, SetupAnimationBase, (playClips, random))

Routine SetupAnimationBase::SetUp() {
    // Gives an EquipParts with loadOnStart on the same object time to load, whichever of the two
    // starts first. Without a skeleton by then, the search below finds no player there.
    YIELD();
    if (!animation) animation = Get<ClipPlayer>();
    if (auto figure = Get<EquipParts>(); !animation && figure && figure->BoneParent())
        animation = figure->BoneParent()->GetOrAdd<ClipPlayer>();
    // If both were the same player, the loop would add clips to the list that it is going through.
    if (animation && animSet && animSet != animation)
        for (auto& state : animSet->States()) animation->AddClip(state->clip, state->name);
    OnClipsReady();
}

bool SetupAnimationBase::HasClip(const std::string& name) const { return animation && animation->State(name); }

void SetupAnimation::ResetPlay() {
    if (HasClip(playClip)) animation->Play(playClip);
}

void SetupAnimation::ResetCrossFade() {
    if (HasClip(playClip)) animation->CrossFade(playClip, CharacterBase::CrossFadeTime);
}

void SetupAnimation::PlayOnce(const std::string& anim) {
    if (HasClip(anim))
        StartRoutine(PlayAndWait(anim));
    else
        clipToBeginWith = anim;
}

void SetupAnimation::OnClipsReady() {
    ResetPlay();
    // Follows ResetPlay, so that a clip requested early replaces the idle clip instead of being
    // replaced by it.
    PlayOnce(clipToBeginWith);
}

// Takes the name by value, because the routine goes on after the caller's string may be gone.
Routine SetupAnimation::PlayAndWait(std::string anim) {
    animation->Play(anim);
    YIELD(WaitForSeconds(animation->State(anim)->Length()));
    ResetPlay();
}

Routine SetupAnimationSequence::KeepPlayingClips() {
    for (size_t index = 0; !playClips.empty();) {
        // The index moves on before it is used: three clips play as 1, 2, 0, 1. The loop condition
        // rules out a division by zero.
        index = random ? size_t(Random::Range(0, int(playClips.size()))) : (index + 1) % playClips.size();
        YIELD(WaitForSeconds(PlayClip(playClips[index])));
    }
}

float SetupAnimationSequence::PlayClip(const ClipInfo& info) {
    if (!HasClip(info.clipName)) return 0;
    animation->CrossFade(info.clipName, CharacterBase::CrossFadeTime);
    auto clip = animation->State(info.clipName);
    // The next clip starts to fade in before this one ends. With a clip of 2 seconds and a fade of
    // 0.3, the wait would be 1.7 seconds. `time` is used only for clips with another wrap mode.
    if (clip->Wrap() == WrapMode::Once) return clip->Length() - CharacterBase::CrossFadeTime;
    return Random::Range(info.time.x, info.time.y);
}
