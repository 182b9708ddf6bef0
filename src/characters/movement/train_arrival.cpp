/*
 * Spawns a train at the station's socket and links it with its passenger: the train gets the
 * character, and the character's new state gets the train. Both checks come before the passenger
 * is touched, so a false result leaves the character as it was.
 */
#include "characters/movement/train_arrival.h"
#include "characters/base/character_base.h"
#include "characters/states/character_state_travel.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "world/cached_scene_objects.h"
#include "world/landmarks/train.h"
#include "world/scene/ground.h"

bool ArriveByTrain(Ptr<CharacterBase> passenger, TrainKind kind) {
    auto stop = GameManager->Scene->GetGround()->trainSocket;
    if (!stop) return false;
    auto object = ResourceHelper::SpawnTemplate(
        E_BUNDLE_TYPE::World, kind == TrainKind::MyTown ? "Train_MyTown" : "Train_OtherTown", nullptr);
    if (!object) return false;
    object->SetWorldPosition(stop->WorldPosition());
    object->SetWorldRotation(stop->WorldRotation());

    auto train = object->Get<Train>();
    passenger->isOutdoor = true;
    // The train is given its passenger before its arrival begins, so that the ARRIVAL state
    // already finds it set.
    train->SetCharacter(passenger);
    train->ChangeState(Train::E_TRAIN_STATE::ARRIVAL);
    passenger->ChangeState(New<CharacterStateTrainRun>(train), /*reset=*/true);
    return true;
}
