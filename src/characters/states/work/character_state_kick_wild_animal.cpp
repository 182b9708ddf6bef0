/*
 * Fires the slingshot at an animal, then asks the server for the result. Run checks that the
 * animal is there both before and after Fire, because it can leave during the shot. If it is gone
 * at the second check, the player gets an alert and no request is sent.
 */
#include "characters/states/work/character_state_kick_wild_animal.h"
#include "characters/base/character_base.h"
#include "characters/looks/equipment_resource.h"
#include "core/audio/sound_manager.h"
#include "engine/animation/clip_player.h"
#include "net/net_message_context.h"
#include "requests/production/ranch_requests.h"
#include "ui/framework/widget_manager.h"
#include "world/creatures/animal_controller.h"

CharacterStateKickWildAnimal::CharacterStateKickWildAnimal(
    Ref<AnimalController> animal, int32_t equipmentRefID, Action<> afterAction)
    : CharacterStateWork(KICK_WILDANIMAL, animal->GetSceneObject(), std::move(afterAction)), animalCtrl(animal),
      equipmentRefID(equipmentRefID) {}

// Defined here because the header only declares AnimalController, while the destructor has to
// release a Ref to it.
CharacterStateKickWildAnimal::~CharacterStateKickWildAnimal() = default;

bool CharacterStateKickWildAnimal::IsAnimalThere() const { return target && !animalCtrl->IsLeaving(); }

Routine CharacterStateKickWildAnimal::Run() {
    if (IsAnimalThere()) YIELD(Fire());
    if (IsAnimalThere()) {
        // The lock keeps a second kick from being sent while the first is unanswered. If it is
        // already taken, nothing is sent and no alert appears.
        if (animalCtrl->TryLock())
            NetworkHelper::SendAnimalKick(animalCtrl->ID().No, target->WorldPosition())->Unlock(animalCtrl);
    } else
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_AlreadySoldOut");
    BecomeIdle();
}

Routine CharacterStateKickWildAnimal::Fire() {
    constexpr float secondsOfAiming = 1, volume = 0.8f;
    auto& sounds = SoundManager::Instance();
    TurnToTarget();
    PutToolInHand(equipmentRefID);
    if (auto slingshot = character->GetEquippedTool()->Model()) slingshot->Get<ClipPlayer>()->Play();

    sounds.PlayOnTarget(-1, "3D-SlingShot-Trigger", volume, /*loop=*/false, character->object);
    float length = Play("slingshot_fire");
    YIELD(StateWaitForSeconds(secondsOfAiming));
    sounds.PlayOnTarget(-1, "3D-SlingShot-Fire", volume, /*loop=*/false, character->object);
    // Waits for the rest of the clip: 1.5 seconds for a clip of 2.5, and 0 for one shorter than
    // the aiming time.
    YIELD(StateWaitForSeconds(std::max(length - secondsOfAiming, 0.f)));
}

void CharacterStateKickWildAnimal::Leave() {
    PutToolAway();
    CharacterStateWork::Leave();
}
