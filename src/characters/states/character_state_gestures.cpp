/*
 * Plays the short scenes in which characters give, take, talk, greet and celebrate. The routines
 * start a clip and, unless it is meant to last, wait for its length and become idle. The talking
 * and phone states work frame by frame instead. Whatever must happen however a state ends is done
 * in Leave, such as sending the events of a gift.
 */
#include "characters/states/character_state_gestures.h"
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/dialogs/talk/talk.h"
#include "characters/players/player_character.h"
#include "core/config/game_config.h"
#include "core/events/world_event_manager.h"
#include "core/resources/resource_helper.h"
#include "features/rewards/asset_changeset_manager.h"
#include "foundation/math/random.h"
#include "ui/states/manager/ui_manager.h"

// ---- giving and taking

Routine CharacterStateGive::Run() {
    // The wait is split around the event, so the state still lasts as long as the clip. A clip of
    // 2 seconds waits 0.5 before the event and 1.5 after it.
    constexpr float untilHandsMeet = 0.5f;
    float seconds = Play("sell01");
    if (target) character->UpdateTargetAngle(target->WorldPosition());
    YIELD(WaitForSeconds(untilHandsMeet));
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_APPROACH_TO_GIVE, {target, character->object});
    YIELD(IdleAfter(seconds - untilHandsMeet));
}

Routine CharacterStateReceive::Run() {
    if (seller) character->UpdateTargetAngle(seller->WorldPosition());
    YIELD(IdleAfter(Play("buy01")));
}

// Sending the events here, not at the end of Run, means that an interrupted clip doesn't lose
// them. If the seller is gone or has no CharacterBase, `giver` is null and both events still go
// out.
void CharacterStateReceive::Leave() {
    auto giver = seller ? seller->Get<CharacterBase>() : nullptr;
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_GAVE, {giver, character});
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::CHARACTER_RECEIVED, {character, giver});
}

// ---- talking

void CharacterStateTalking::Enter() {
    PlayOnEnter(animType == Speaks ? "talk01" : "idle01");
    character->StopMove(/*lookAtCamera=*/false);
}

void CharacterStateTalking::Update() {
    if (target) character->UpdateTargetAngle(target->object->WorldPosition());
}

void CharacterStatePhoneAnswer::Enter() {
    CharacterHelper::PutToolInHand(character, GameConfig::Contents::ItemRefID_Phone);
}

void CharacterStatePhoneAnswer::Update() {
    character->FaceCamera();
    // The dialog must be open by the first update, or the state ends at once.
    if (UIManager::Instance().GetCurrentState() == UIState::Dialog)
        Play("talk01");
    else
        BecomeIdle();
}

// Plays no animation, because the next state chooses the clip.
void CharacterStatePhoneAnswer::Leave() { CharacterHelper::UnequipTool(character, /*playAnim=*/false); }

// ---- gestures

Routine CharacterStateWelcome::Run() {
    YIELD(IdleAfter(PlayOnEnter(Random::Range(0, 2) == 0 ? "welcome01" : "welcome02")));
}

Routine CharacterStateLevelUp::Run() {
    if (auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_EventScene", nullptr)) {
        effect->SetWorldPosition(character->object->WorldPosition());
        effect->SetWorldRotation(character->object->WorldRotation());
    }
    character->StopMove(/*lookAtCamera=*/true);
    YIELD(IdleAfter(Play("levelup01")));
}

// Done in Leave, so the waiting changes are released even if the clip is cut short.
void CharacterStateLevelUp::Leave() { AssetChangesetManager::Instance().UnassignFX(levelUpFxID); }

Routine CharacterStatePlayAnim::Run() {
    // A clip that plays once must restart even if it is already playing. One that lasts may carry
    // on, and Run then ends without making the character idle.
    float seconds = character->ChangeCharacterAnimation(animSet, animName, /*reset=*/false, /*allowSameAnim=*/playOnce);
    if (playOnce) YIELD(IdleAfter(seconds));
}

void CharacterStatePlayAnim::SetSilent(bool silent) {
    if (As<PlayerCharacter>(character)) return; // the player's character still reacts to taps
    if (auto talk = character->Get<Talk>()) talk->isSilent = silent;
}
