// How a character comes to a town by train.
#pragma once
#include "engine/object/obj.h"

class CharacterBase;

enum class TrainKind { MyTown, OtherTown };

// Sends a train in, which sets the passenger down at the station. False: the map has no railroad, or there is no train.
bool ArriveByTrain(Ptr<CharacterBase> passenger, TrainKind kind);
