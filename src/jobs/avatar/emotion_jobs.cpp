/*
 * Walks an avatar to the place of an emotion and expresses it there. SyncEmotion checks that the
 * emotion can be shown, chooses the target and orders the walk. The callback of that walk then
 * handles speech, direction and expression, so these wait for the arrival.
 */
#include "jobs/avatar/emotion_jobs.h"
#include "characters/base/character_helper.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "protocol/avatar.h"
#include "protocol/table.h"
#include "state/avatar/avatar_data.h"
#include "state/avatar/character_appearence_data.h"
#include "world/objects/ground_casts.h"

namespace Jobs {
static void SpeakEmotion(const AvatarData& avatar, Ref<Blueprint::Emotion> emotion) {
    bool isMale = avatar.Appearence->Gender == Blueprint::Gender::Male;
    std::string line = isMale ? L10N(emotion)->MaleSpeak : L10N(emotion)->FemaleSpeak;
    // An emotion without a line for this gender shows no speech bubble.
    if (line.empty()) return;
    float delay = isMale ? emotion->MaleSpeakStartTime : emotion->FemaleSpeakStartTime;
    float duration = isMale ? emotion->MaleSpeakDuration : emotion->FemaleSpeakDuration;
    // Captures the ID and copies of the text and duration, not the avatar reference, because the
    // call may run after this function has returned.
    Action<> say = [=, avatarID = avatar.ID] { DialogManager::Instance().BubbleTalk(avatarID, line, duration); };
    if (delay > 0)
        TimerManager::Instance().RunAfter(delay, say);
    else
        say();
}

// The actee is passed on only when the player's own character expresses the emotion.
static void ShowEmotion(Ptr<CharacterBase> character, Ref<Blueprint::Emotion> emotion, Ptr<CharacterBase> actee) {
    if (As<PlayerCharacter>(character))
        CharacterHelper::ExpressPlayerEmotion(emotion, actee ? actee->object : nullptr, /*lookAtCamera=*/false);
    else
        CharacterHelper::ExpressEmotion(character, emotion, /*lookAtCamera=*/false);
}

Routine SyncEmotion(int64_t actorID, Ref<Blueprint::Emotion> emotion, float angle, Ptr<CharacterBase> actee,
    Vec2 actorPos, bool speak) {
    constexpr float beforeActee = 1, samePlace = 0.01f;
    Ptr<AvatarData> avatar = AvatarManager::Instance().GetAvatar(actorID);
    if (!GameManager->IsTownActive() || !emotion || !avatar || !avatar->Character) co_return;
    auto character = avatar->Character;
    // An offset of 0.005 counts as being there already, one of 0.5 needs a walk. With an actee
    // this is false, so `angle` isn't used.
    bool staysInPlace = !actee && Length(actorPos - character->currentPosition) < samePlace;
    // Staying in place uses the character's own position, so it needs no ground search and can't
    // fail for lack of ground.
    std::optional<Vec3> target = actee          ? actee->object->WorldPosition()
                                 : staysInPlace ? character->object->WorldPosition()
                                                : MathFunctions::FindGroundAt(actorPos);
    if (!target) co_return;

    character->ManualSyncMoveTo(*target, actee ? beforeActee : 0, [=] {
        if (speak) SpeakEmotion(*avatar, emotion);
        // Reads the actee's position on arrival, since it may have moved during the walk.
        if (actee) character->UpdateTargetAngle(actee->currentPosition);
        if (staysInPlace) character->SetAngle(angle);
        ShowEmotion(character, emotion, actee);
    });
}
}
