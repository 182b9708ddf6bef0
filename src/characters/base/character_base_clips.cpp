// Which clips a character has, and which of them it plays.
#include "characters/base/character_base.h"
#include "core/resources/resource_helper.h"
#include "engine/animation/clip_player.h"
#include "engine/object/template.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/random.h"
#include <algorithm>
#include <cmath>

// ---- names

static constexpr size_t GenderMarkLength = 2;

// Looks only at the second character, so any letter before the underscore counts as a mark. The
// length test protects empty and one-letter names.
static bool HasGenderMark(const std::string& name) { return name.size() >= GenderMarkLength && name[1] == '_'; }

static const char* GenderMark(Blueprint::Gender gender) { return gender == Blueprint::Gender::Male ? "m_" : "w_"; }

// An unmarked clip suits both genders, while "w_idle" is refused for a male.
bool CharacterBase::IsValidAnimName(Blueprint::Gender gender, const std::string& name) {
    return !HasGenderMark(name) || name.starts_with(GenderMark(gender));
}

// Builds the name under which base clips are looked up. For a male, "walk" becomes "m_walk", and
// "m_walk" stays as it is. AnimSetSuffix is taken to be one character long.
std::string CharacterBase::GetShortAnimName(Blueprint::Gender gender, const std::string& name) {
    size_t endOfSet = name.find(AnimSetSuffix);
    std::string clip = endOfSet == name.npos ? name : name.substr(endOfSet + 1);
    return HasGenderMark(name) ? clip : GenderMark(gender) + clip;
}

// Puts both gender and set into the name. With # written for AnimSetSuffix, a male, the set "ax"
// and either "walk" or "m_walk" give "m_ax#walk".
std::string CharacterBase::GetFullAnimName(
    Blueprint::Gender gender, const std::string& animSet, const std::string& name) {
    if (HasGenderMark(name)) return GetActualAnimName(animSet, name);
    if (name.find(AnimSetSuffix) != name.npos) return GetShortAnimName(gender, name);
    return GenderMark(gender) + GetActualAnimName(animSet, name);
}

// Places the set behind a gender mark if there is one, but never adds a mark: "walk" becomes
// "ax#walk". A name that already contains a set is returned unchanged, so the set is not inserted
// twice.
std::string CharacterBase::GetActualAnimName(const std::string& animSet, const std::string& name) {
    if (animSet.empty() || name.find(AnimSetSuffix) != name.npos) return name;
    return std::string(name).insert(HasGenderMark(name) ? GenderMarkLength : 0, animSet + AnimSetSuffix);
}

// The order of the tests decides for names with several of these words: "idle" wins over "walk",
// and "walk" over "run".
static CharacterAnimState KindOfClip(const std::string& name) {
    auto has = [&](const char* word) { return name.find(word) != name.npos; };
    if (has("idle")) return CharacterAnimState::Idle;
    if (has("walk")) return CharacterAnimState::Walk;
    return has("run") ? CharacterAnimState::Run : CharacterAnimState::Other;
}

// ---- sets

static Ptr<ClipPlayer> ClipsOfTemplate(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& name) {
    auto set = PrototypeOf(ResourceHelper::LoadTemplate(bundleType, bundleNumber, name));
    return set ? set->Get<ClipPlayer>() : nullptr;
}

// Clips keep their own names in the player. The returned map leads from the short lookup name to
// that name, so an unmarked "walk" is found as "m_walk" by a male.
ClipNames CharacterBase::CopyAnims(Ptr<ClipPlayer> destAnim, Ptr<ClipPlayer> srcAnim, Blueprint::Gender gender) {
    ClipNames copied;
    if (!destAnim || !srcAnim) return copied;
    for (auto& state : srcAnim->States()) {
        if (!IsValidAnimName(gender, state->name)) continue;
        destAnim->AddClip(state->clip, state->name);
        copied[GetShortAnimName(gender, state->name)] = state->name;
    }
    return copied;
}

void CharacterBase::InitAnimation(std::vector<std::string> animSets) {
    constexpr auto bundle = E_BUNDLE_TYPE::CharacterAnimation;
    // The player sits on rootBone, so InitBones must have run before this.
    if (!humanAnim) humanAnim = rootBone->Add<ClipPlayer>([](auto& player) { player.pausesWhileOff = true; });
    for (auto& set : animSets) {
        std::string name = "AnimSet_" + set;
        auto clips = ClipsOfTemplate(bundle, ResourceHelper::GetBundleNumber(bundle, name), name);
        // A later set replaces the lookup of an earlier one when both offer the same short name.
        for (auto& [lookup, clipName] : CopyAnims(humanAnim, clips, gender)) humanAnimClipNames[lookup] = clipName;
        // Moving a repeated set to the end keeps baseAnimSets in the order of loading, which
        // ResetGender relies on to get the same overrides again.
        std::erase(baseAnimSets, set);
        baseAnimSets.push_back(set);
    }
    currentAnimState = CharacterAnimState::None;
}

void CharacterBase::ResetGender(Blueprint::Gender newGender) {
    // Set before any loading, because InitAnimation and AddAnimSet filter clips by this field.
    gender = newGender;
    // Copied because RemoveAllAnimSet clears baseAnimSets.
    auto sets = baseAnimSets;
    RemoveAllAnimSet();
    InitAnimation(sets);
    for (auto& [socket, worn] : equippedResources) ChangeEquipmentAnimSet(worn, worn); // loads the other gender's clips
    if (HasGenderMark(currentAnimName)) currentAnimName.replace(0, GenderMarkLength, GenderMark(gender));
    PlayAnim(); // restarts the clip that was playing
}

// Registers each suitable clip under a lookup name with the gender mark, pointing to the clip's
// name in the player. The caller gets the same pairs back, and ChangeEquipmentAnimSet stores them
// to know later which clips to take away.
ClipNames CharacterBase::AddAnimSet(E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& animSet) {
    const char* folder = bundleType == E_BUNDLE_TYPE::CharacterAnimation ? "" : "Animations/";
    auto clips = ClipsOfTemplate(bundleType, bundleNumber, folder + ("AnimSet_human_" + animSet));
    ClipNames added;
    if (!clips) DCon::LogError("There is no set of clips {0} for {1}", animSet, object->name);
    if (!clips || !humanAnim) return added;
    for (auto& state : clips->States()) {
        if (!IsValidAnimName(gender, state->name)) continue;
        std::string lookup = GetFullAnimName(gender, animSet, state->name);
        std::string clipName = GetActualAnimName(animSet, state->name);
        // The clip is wanted again, so a removal still pending from an earlier item must be
        // cancelled, or the next cleanup would delete it.
        busyAnimClips.erase(clipName);
        auto present = humanAnim->State(clipName); // an older clip with this name, which may still be playing
        if (!present || present->clip != state->clip) humanAnim->AddClip(state->clip, clipName);
        humanAnimClipNames[lookup] = added[lookup] = clipName;
    }
    return added;
}

void CharacterBase::RemoveAnimSet(const std::string& prefix) {
    if (!humanAnim) return;
    // Works on a copy, since removing clips changes the player's own list.
    for (auto& state : std::vector(humanAnim->States())) {
        auto unmarked = std::string_view(state->name).substr(HasGenderMark(state->name) ? GenderMarkLength : 0);
        // Including the suffix in the comparison keeps the set "ax" from matching clips of a set
        // "axe".
        if (unmarked.starts_with(prefix + AnimSetSuffix)) RemoveClipOnceStopped(state->name);
    }
}

// Clears the base sets but spares the clips of worn items, which ResetGender exchanges afterwards
// through ChangeEquipmentAnimSet. Playback is stopped first, so the clips can be removed without
// waiting.
void CharacterBase::RemoveAllAnimSet() {
    std::set<std::string> kept;
    for (auto& [socket, worn] : equippedResources)
        for (auto& [lookup, clipName] : worn->AnimClipNames) kept.insert(clipName);
    StopAnim();
    if (humanAnim)
        for (auto& state : std::vector(humanAnim->States()))
            if (!kept.contains(state->name)) humanAnim->RemoveClip(state->name);
    std::erase_if(humanAnimClipNames, [&](auto& entry) { return !kept.contains(entry.second); });
    busyAnimClips.clear();
    baseAnimSets.clear();
}

// The old clips go before the new ones come. If both items share a clip that is playing, it is
// first marked busy, and AddAnimSet then takes it off that list. Passing the same resource twice
// reloads its clips.
void CharacterBase::ChangeEquipmentAnimSet(Ref<EquipmentResource> oldResource, Ref<EquipmentResource> newResource) {
    if (oldResource && humanAnim)
        for (auto& [lookup, clipName] : oldResource->AnimClipNames) RemoveClipOnceStopped(clipName);
    if (newResource && !newResource->AnimSet.empty())
        newResource->AnimClipNames =
            AddAnimSet(E_BUNDLE_TYPE::CharacterEquipment, newResource->Item->BundleNumber, newResource->AnimSet);
}

// A playing clip stays in the player and in the lookup map until CleanUpStoppedBusyAnimClips finds
// it stopped.
void CharacterBase::RemoveClipOnceStopped(const std::string& clipName) {
    if (humanAnim->IsPlaying(clipName))
        busyAnimClips.insert(clipName);
    else
        RemoveClip(clipName);
}

void CharacterBase::RemoveClip(const std::string& clipName) {
    humanAnim->RemoveClip(clipName);
    // Searches by value, because more than one lookup name can lead to the same clip.
    std::erase_if(humanAnimClipNames, [&](auto& entry) { return entry.second == clipName; });
}

void CharacterBase::CleanUpStoppedBusyAnimClips() {
    // Swapping the set out first lets clips that are still playing be put back into busyAnimClips
    // during the loop.
    for (auto& clipName : std::exchange(busyAnimClips, {})) RemoveClipOnceStopped(clipName);
}

// ---- choosing

std::string CharacterBase::GetHighPriorityClipFullName(const std::string& prefix, const std::string& animName) const {
    using enum EquipmentSocket;
    // Without a prefix, a worn item's own version beats the base clip. For a male with "ax" in the
    // right hand, "walk" is tried as "m_ax#walk" and otherwise ends as "m_walk". With a prefix,
    // the name is returned without checking that such a clip exists.
    std::string shortName = GetShortAnimName(gender, animName);
    if (!prefix.empty()) return GetFullAnimName(gender, prefix, shortName);
    for (auto socket : {HeadAcc, BodyAcc, LeftHand, RightHand, Hair, Face, Body, Tail}) { // the first match counts
        auto worn = EquippedAt(socket);
        if (!worn || worn->AnimClipNames.empty()) continue;
        std::string own = GetFullAnimName(gender, worn->AnimSet, shortName);
        if (worn->AnimClipNames.contains(own)) return own;
    }
    return shortName;
}

bool CharacterBase::HasAnimation(const std::string& animName) const {
    return humanAnimClipNames.contains(GetShortAnimName(gender, animName));
}

// With an empty prefix this also finds versions that worn items bring along, which the overload
// above does not try.
bool CharacterBase::HasAnimation(const std::string& prefix, const std::string& animName) const {
    return humanAnimClipNames.contains(GetHighPriorityClipFullName(prefix, animName));
}

// ---- playing

// A loop that is already playing continues. Any other clip starts from the beginning.
static void PlayAtOnce(ClipPlayer& player, ClipState& clip) {
    if (clip.Wrap() != WrapMode::Loop) clip.time = 0;
    player.Play(clip.name);
}

float CharacterBase::ChangeCharacterAnimation(const std::string& animName, bool reset, bool allowSameAnim) {
    return ChangeCharacterAnimation("", animName, reset, allowSameAnim);
}

float CharacterBase::ChangeCharacterAnimation(
    const std::string& prefix, const std::string& animName, bool reset, bool allowSameAnim) {
    using enum EquipmentSocket;
    if (!humanAnim) return 0;
    std::string wanted = GetHighPriorityClipFullName(prefix, animName);
    // Scheduled parts are loaded at once only when the clip is unknown, so a known clip does not
    // force the load.
    if (!humanAnimClipNames.contains(wanted) && IsPartLoadingScheduled(Body | RightHand | LeftHand)) {
        EnsurePartsLoaded(); // one of the parts may add the clip
        wanted = GetHighPriorityClipFullName(prefix, animName);
    }
    // The name is stored even if no clip is found below, so PlayAnim can still start it once a set
    // has added the clip.
    bool isAnother = std::exchange(currentAnimName, wanted) != wanted;
    currentAnimState = KindOfClip(wanted);
    if (!humanAnimClipNames.contains(wanted)) return 0;
    auto clip = humanAnim->State(humanAnimClipNames[wanted]);
    if (!clip) {
        DCon::LogError("{0} : {1} is null", object->name, wanted);
        return 0;
    }

    bool loops = clip->Wrap() == WrapMode::Loop;
    // Asking again for the current clip without either flag starts nothing and just returns the
    // length.
    if (reset || allowSameAnim || isAnother) {
        if (reset || !humanAnim->IsPlaying())
            PlayAtOnce(*humanAnim, *clip);
        else if (loops || clip->time == 0)
            humanAnim->CrossFade(clip->name, CrossFadeTime);
    }
    // For a one-shot clip the result ends CrossFadeTime early, which leaves room to fade into the
    // next clip. Zero is returned above when there is nothing to play.
    return loops ? clip->Length() : clip->Length() - CrossFadeTime;
}

// Uses animName as it stands, without gender mark or set, on the first player found below the
// socket. Unlike the character's version, a fade shortens the result for loops too.
float CharacterBase::ChangeItemAnimation(EquipmentSocket socket, const std::string& animName, bool reset) {
    if (IsPartLoadingScheduled(socket)) EnsurePartsLoaded();
    auto bone = GetSocket(socket);
    auto player = bone ? bone->GetInChildren<ClipPlayer>() : nullptr;
    if (!player) return 0;
    auto clip = player->State(animName);
    if (!clip) {
        DCon::LogError("{0} : {1} is null", bone->name, animName);
        return 0;
    }
    if (reset) {
        PlayAtOnce(*player, *clip);
        return clip->Length();
    }
    player->CrossFade(animName, CrossFadeTime);
    return clip->Length() - CrossFadeTime;
}

float CharacterBase::GetRemainedPlayingLength(const std::string& prefix, const std::string& animName) {
    // Makes this the current clip as well, so a later PlayAnim acts on it.
    currentAnimName = GetHighPriorityClipFullName(prefix, animName);
    auto clip = humanAnim ? humanAnim->State(At(humanAnimClipNames, currentAnimName)) : nullptr;
    if (!clip || !clip->Enabled()) return 0;
    // Measures to the end of the current pass. At normalized time 1.25, a clip of 2 seconds has (2
    // - 1.25) * 2 = 1.5 seconds left.
    return (std::ceil(clip->NormalizedTime()) - clip->NormalizedTime()) * clip->Length();
}

// False means either that the current name has no clip or that the clip is already playing.
bool CharacterBase::PlayAnim() {
    auto known = humanAnimClipNames.find(currentAnimName);
    if (!humanAnim || known == humanAnimClipNames.end() || humanAnim->IsPlaying(known->second)) return false;
    humanAnim->Play(known->second);
    return true;
}

void CharacterBase::StopAnim() {
    if (humanAnim) humanAnim->Stop();
}

void CharacterBase::ResetAnim() {
    // Without the stop, PlayAnim would leave a clip that is still playing where it is.
    StopAnim();
    Show();
    PlayAnim();
}

// Characters that play the same loop fall out of step this way. Clips that are not enabled keep
// their time.
void CharacterBase::RandomizeAnimTime() {
    if (!humanAnim) return;
    for (auto& clip : humanAnim->States())
        if (clip->Enabled()) clip->SetNormalizedTime(Random::Range(0.f, 1.f));
}

// Reaches only the players that exist now. The speed is not stored here, so an item worn later
// does not get it from this call.
void CharacterBase::SetAnimationSpeed(float speed) {
    if (humanAnim) humanAnim->SetSpeed(speed);
    for (auto& [socket, worn] : equippedResources)
        if (worn->SceneObject)
            for (auto& player : worn->SceneObject->GetAllInChildren<ClipPlayer>()) player->SetSpeed(speed);
}
