// Requests for the fishing contests at the towns' ponds: the contest, the participants' casts, and the angler's grade.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/obj.h"

class CharacterBase;
class NetMessageContext;

namespace NetworkHelper {
// ---- the contest in the town where the player is
void SendPondFishingContestOpen(); // opens the contest and joins it
void SendPondFishingContestJoin();
void SendPondFishingContestRewardInfo(); // shows what the player has won, or that they caught nothing
void SendPondFishingContestRewardCollect(Ptr<CharacterBase> playerCharacter);
Ref<NetMessageContext> SendPondFishingTokenAdd(int crystals); // buys a turn, for the price that the player was shown

// ---- the contests of other towns
// Requests the list of these contests, and stores it in GameSession's FishingPaper.
Ref<NetMessageContext> SendPondFishingContestPaper();

// ---- a cast, until the fish is caught or lost
Ref<NetMessageContext> SendPondFishingPlayBegin(int sizeUpHit); // the response contains the fish
// `playTimeMS` is in whole seconds, despite its name. `ticketRef`: the ticket for automatic fishing; 0: none.
void SendPondFishingPlayEnd(int fishRef, int fishSize, int playTimeMS, int16_t lineTension, int ticketRef);
void SendPondFishingPlayMissed(int fishRef, int fishSize, int playTimeMS, int16_t lineTension, int ticketRef);

// ---- the angler's grade
void SendPondFishingGradeReward(Vec2 position); // the tickets fly from `position`, a point in the UI
}
