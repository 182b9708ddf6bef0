#include "characters/states/work/character_state_pick.h"
#include "core/config/game_config.h"
#include "world/pickups/flower_controller.h"
#include "world/pickups/shellfish_controller.h"

Routine CharacterStatePickUp::Run() {
    TurnToTarget();
    YIELD(WaitForSeconds(Play("pick01")));
    if (IsPlayer()) afterAction = onPicked;
    BecomeIdle();
}

Routine CharacterStateDigUp::Run() {
    constexpr float UntilSecondStroke = 1, Volume = 0.7f;
    HoldTool(digging.toolRefID);
    TurnToTarget();
    if (IsPlayer()) LetThingGo();
    float seconds = Play(digging.clip);
    PlaySound("3D-Ground-Dig", Volume);
    YIELD(WaitForSeconds(UntilSecondStroke));
    PlaySound("3D-Ground-Dig", Volume);
    YIELD(WaitForSeconds(seconds - UntilSecondStroke));
    if (!IsPlayer()) PutToolAway();
    BecomeIdle();
}

CharacterStatePickFlower::CharacterStatePickFlower(Ptr<FlowerController> flower, Action<> afterAction)
    : CharacterStateDigUp(
          flower->GetSceneObject(), {GameConfig::Contents::ItemRefID_Trowel, "trowel_plant01"}, std::move(afterAction)),
      flowerCtrl(flower) {}

void CharacterStatePickFlower::LetThingGo() {
    if (flowerCtrl) flowerCtrl->OnPickUpField();
}

CharacterStatePickShellfish::CharacterStatePickShellfish(Ptr<ShellfishController> shellfish, Action<> afterAction)
    : CharacterStateDigUp(
          shellfish->GetSceneObject(), {GameConfig::Contents::ItemRefID_Clamhoe, "clamhoe"}, std::move(afterAction)),
      shellfishCtrl(shellfish) {}

void CharacterStatePickShellfish::LetThingGo() {
    if (shellfishCtrl) shellfishCtrl->OnPickUpBeach();
}
