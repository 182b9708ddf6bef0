// Jobs that keep track of the other players in the town, and show what they do.
// A route comes from another player's program, which may say anything. It counts only for the avatar with which its
// sender has first appeared, and only when its numbers are numbers.
#pragma once
#include "core/game/instance_id.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"
#include "protocol/record.h"

namespace Jobs {
Routine SyncP2PJoin(int hostID, int groupHostID);
Routine SyncP2PLeave(int hostID, int groupHostID);

// He has come into the town, or through a door: he tells the others, and makes room for those who are there.
void TellOfArrival();
// The player's name, level, picture or guild has changed: all in the town hear of it, and his copy of the guild shows it.
void TellOwnDetails();

// He has arrived, has gone through a door, or answers the player's own arrival.
Routine SyncAvatarSpawn(int senderID, Ref<Orvo::PositionSpawnRoute> po);
// A move that a later route has overtaken is dropped. After lost or late ones his figure catches up at once.
Routine SyncAvatarMove(int senderID, Ref<Orvo::PositionMoveRoute> po);
Routine SyncAvatarEmotion(int senderID, Ref<Orvo::EmotionRoute> po);
Routine SyncAvatarAction(int senderID, int64_t actorID, int64_t syncID, Ref<Record> route); // any other, in its turn
Routine SyncDice(InstanceID propID, int number);                                            // whoever has rolled it
}
