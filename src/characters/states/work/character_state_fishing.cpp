/*
 * Moves an angler through a chain of states, where most Runs wait for a clip or a fixed time and
 * then create the next state. The hold state has no Run and lasts until something else changes it.
 * Data travels along the chain: the cast's details go to the rod when casting ends, the spot's
 * effect goes to the hold state, and the fish goes from the strike to the state that shows it. UI
 * and camera are touched only for the player, and a screen is replaced only if the cast's own is
 * still showing.
 */
#include "characters/states/work/character_state_fishing.h"
#include "characters/attachments/fishingrod.h"
#include "characters/base/character_base.h"
#include "characters/dialogs/dialog_manager.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "foundation/math/random.h"
#include "foundation/text/format.h"
#include "protocol/fish.h"
#include "state/avatar/fishing_records.h"
#include "ui/states/games/float_fishing_states.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/fish/fish_object.h"

void CharacterStateWithRod::PlayRodClip(const std::string& clip) {
    character->ChangeItemAnimation(EquipmentSocket::RightHand, clip, /*reset=*/false);
}

// The two clips differ in their names by an underscore: for "hold", the rod plays "fishhold01" and
// the body "fish_hold01". The time returned is that of the body's clip.
float CharacterStateWithRod::PlayBodyAndRodClips(const std::string& move) {
    PlayRodClip("fish" + move + "01");
    return Play("fish_" + move + "01");
}

void CharacterStateWithRod::PlaySound(const std::string& name, float volume) {
    SoundManager::Instance().PlayPosition(0, name, volume, /*loop=*/false, character->object->WorldPosition());
}

// Returns true if the UI is still in the state that cast the line. If another state has replaced it, that one stays.
static bool IsCastOnScreen() { return UIManager::Instance().GetCurrentState() == UIState::FishingFloatThrow; }

namespace {
class CharacterStateFishingHold final : public CharacterStateWithRod {
public:
    explicit CharacterStateFishingHold(Ptr<SceneObject> fishingSpotFX)
        : CharacterStateWithRod(FISHING_HOLD), fishingSpotFX(fishingSpotFX) {}
    void Enter() override { PlayBodyAndRodClips("hold"); }
    // The effect was handed over by the casting state, and this state is the one that destroys it,
    // however the hold ends.
    void Leave() override { Destroy(fishingSpotFX); }

private:
    const Ptr<SceneObject> fishingSpotFX;
};

// The end of the fight. In its next frame, the Fishingrod changes the state, depending on whether the fish is caught.
class CharacterStateFishingLoopingTake final : public CharacterStateWithRod {
public:
    CharacterStateFishingLoopingTake() : CharacterStateWithRod(FISHING_LOOPING_TAKE) {}
    Routine Run() override {
        // A fallback: it runs out only if the Fishingrod hasn't changed the state within a second.
        // The fish then counts as lost, and the character isn't stuck here.
        YIELD(StateWaitForSeconds(1));
        character->ChangeState(New<CharacterStateFishingCancel>());
    }
};

class CharacterStateFishingLooping final : public CharacterStateWithRod {
public:
    CharacterStateFishingLooping() : CharacterStateWithRod(FISHING_LOOPING) {}
    Routine Run() override {
        // The player's time depends on the fishing grade, while others get a random 2 to 4
        // seconds. It sets the length of this state, so the clip's own length is ignored.
        float pullTime = IsPlayer() ? FishingRecords::MyGrade()->FishPullTime : Random::Range(2.f, 4.f);
        PlaySound("3D-Fish-Loop", /*volume=*/0.7f);
        PlayBodyAndRodClips("looping");
        YIELD(StateWaitForSeconds(pullTime));
        character->ChangeState(New<CharacterStateFishingLoopingTake>());
    }
};

class CharacterStateFishingFight final : public CharacterStateWithRod {
public:
    CharacterStateFishingFight() : CharacterStateWithRod(FISHING_FIGHT) {}
    Routine Run() override {
        YIELD(StateWaitForSeconds(PlayBodyAndRodClips("fight")));
        character->ChangeState(New<CharacterStateFishingLooping>());
    }
};

class CharacterStateFishingStorage final : public CharacterStateWithRod {
public:
    CharacterStateFishingStorage() : CharacterStateWithRod(FISHING_STORAGE) {}
    Routine Run() override { return IdleAfter(Play("fish_storage01")); }
    void Leave() override {
        // Done in a job, so that the check for IDLE sees the state that follows this one. The
        // rod's animation plays only if the character is idle then, not if it has gone on to
        // something else. The lambda keeps its own copy of the character pointer, because it
        // doesn't depend on this state.
        JobHelper::Push(
            [angler = character] { Fishingrod::PutAway(angler, /*playAnim=*/angler && angler->IsInState({IDLE})); });
    }
};

class CharacterStateFishingNice final : public CharacterStateWithRod {
public:
    explicit CharacterStateFishingNice(Ptr<FishObject> target) : CharacterStateWithRod(FISHING_NICE), target(target) {}

    void Enter() override {
        PlaySound("3D-Prize", /*volume=*/1);
        PlayBodyAndRodClips("nice");
        character->StopMove(/*lookAtCamera=*/true);
        if (!target) return;
        // Has to be remembered before the fish moves to the hand, so that Leave can give it back.
        targetParent = target->object->Parent();
        target->object->SetParent(character->GetSocket(EquipmentSocket::LeftHand));
        ResetLocal(target->object);
        target->ChangeAnimation(FishBody::CaughtClip, /*reset=*/false);
    }

    Routine Run() override {
        constexpr float showTime = 3;
        // For other characters, Run ends without a next state, so they stay in this one until
        // something else changes it.
        if (!IsPlayer()) co_return;
        auto& ui = UIManager::Instance();
        ZoomIn();
        YIELD(StateWaitForSeconds(showTime));
        ZoomBack();
        // If another screen has replaced the cast's, no result is opened, the loop below ends at
        // once and the rod is put away.
        if (IsCastOnScreen()) ui.ChangeState(UIStateFishingResult::OfKeepnet(/*isFinishNet=*/false));
        while (ui.GetCurrentState() == UIState::FishingResult) YIELD();
        character->ChangeState(New<CharacterStateFishingStorage>());
    }

    void Leave() override {
        // Does nothing if Run has already zoomed back. It matters when the state is interrupted
        // while the fish is being shown.
        ZoomBack();
        PlayRodClip("fishidle01");
        if (target && targetParent) target->object->SetParent(targetParent);
    }

private:
    void ZoomIn() {
        constexpr float closeUp = 1.2f;
        zoomed = GameManager->Scene->CameraController;
        zoomed->SetLookAtTarget(character->object);
        // Read before SetZoomRate overwrites it, otherwise ZoomBack would restore the close-up.
        savedZoomRate = zoomed->currentSetting.zoomRate.value;
        zoomed->SetZoomRate(closeUp);
    }
    void ZoomBack() {
        // Clears `zoomed` while reading it, so a second call can't reset a zoom that was changed
        // in the meantime.
        if (auto camera = std::exchange(zoomed, nullptr)) camera->SetZoomRate(savedZoomRate);
    }

    const Ptr<FishObject> target;
    Ptr<SceneObject> targetParent;
    Ptr<CameraController> zoomed; // null unless the camera is zoomed in
    float savedZoomRate = 0;
};
}

Routine CharacterStateFishingCasting::Run() {
    PlaySound("3D-Fish-Cast", /*volume=*/0.8f);
    YIELD(StateWaitForSeconds(PlayBodyAndRodClips("casting")));
    character->ChangeState(New<CharacterStateFishingHold>(cast.fishingSpotFX));
}

void CharacterStateFishingCasting::Leave() {
    // If the character has no rod any more, no cork is dropped.
    if (auto rod = Fishingrod::Of(character)) rod->DropCork(cast.corkTargetPos, cast.targetFishRefID, cast.habitat);
}

// Moves only the rod and leaves the body's clip as it is. The wait is a fixed second, not the
// length of the rod's clip.
Routine CharacterStateFishingShake::Run() {
    PlayRodClip("fishshake01");
    YIELD(StateWaitForSeconds(1));
    character->ChangeState(New<CharacterStateFishingFight>());
}

Routine CharacterStateFishingStrike::Run() {
    PlaySound("3D-Fish-Strike", /*volume=*/0.8f);
    // The fish changes its state as the strike begins, not after the clip. Without a fish, the
    // strike is still played, and the next state copes with null too.
    if (target) target->ChangeState(New<FishStateCatched>());
    YIELD(StateWaitForSeconds(PlayBodyAndRodClips("strike")));
    character->ChangeState(New<CharacterStateFishingNice>(target));
}

// Looks and sounds just like a strike. The difference lies in what follows: idle, with no fish to
// show.
Routine CharacterStateFishingCancel::Run() {
    PlaySound("3D-Fish-Strike", /*volume=*/0.8f);
    return IdleAfter(PlayBodyAndRodClips("strike"));
}

void CharacterStateFishingCancel::Leave() {
    constexpr int excuses = 3;
    Fishingrod::PutAway(character, /*playAnim=*/false);
    // The rod is already away for everyone at this point. The rest is for the player, and only if
    // no other screen has taken over.
    if (!IsPlayer() || !IsCastOnScreen()) return;
    // The bounds are 1 and 4, with the upper one left out, so the message is one of
    // MPC_FishingMissed1 to MPC_FishingMissed3.
    DialogManager::Instance().SpeakMessage(Format("MPC_FishingMissed{0}", Random::Range(1, excuses + 1)));
    UIManager::Instance().ChangeToBasicState();
}
