// Jobs that keep track of the other players in the town, and show what they do. A route is a message from another
// player's client, which can send anything. Except for dice, it is accepted only for the avatar that its sender first
// appeared with. Spawns, moves and emotions must also have plausible numbers.
#pragma once
#include "core/game/instance_id.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"
#include "protocol/record.h"

namespace Jobs {
Routine SyncP2PJoin(int hostID, int groupHostID);
Routine SyncP2PLeave(int hostID, int groupHostID);

// Call this when the player has entered the town or gone through a door. It announces the player to the others. When
// they respond, the player makes room for them.
void SendArrival();
// Call this after the player's name, level, picture, guild, friends or parental lock changes. It notifies everybody in
// the town, and updates the player's own copy of the guild.
void SendOwnDetails();

// Places another player's character and updates their details, for example when they arrive, go through a door, or
// respond to the local player's arrival.
Routine SyncAvatarSpawn(int senderID, Ref<Orvo::PositionSpawnRoute> po);
// Ignores a move that arrives after a later message. After lost or late moves, the character catches up immediately.
Routine SyncAvatarMove(int senderID, Ref<Orvo::PositionMoveRoute> po);
Routine SyncAvatarEmotion(int senderID, Ref<Orvo::EmotionRoute> po);
// Handles all other messages, except those about dice. The character replays them one after another.
Routine SyncAvatarAction(int senderID, int64_t actorID, int64_t syncID, Ref<Record> route);
Routine SyncDice(InstanceID propID, int number); // shows the number, no matter who rolled the dice
}
