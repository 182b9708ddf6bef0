// How a character arrives in a town by train.
#pragma once
#include "engine/object/obj.h"

class CharacterBase;

enum class TrainKind { MyTown, OtherTown };

// Sends a train that drops the passenger off at the station. Returns false if the map has no railroad, or if the train
// is missing.
bool ArriveByTrain(Ptr<CharacterBase> passenger, TrainKind kind);
