// How a character arrives in a town by train.
#pragma once
#include "engine/object/obj.h"

class CharacterBase;

enum class TrainKind { MyTown, OtherTown };

// Sends a train that drops the passenger off at the station. False: the map has no railroad, or the train is missing.
bool ArriveByTrain(Ptr<CharacterBase> passenger, TrainKind kind);
