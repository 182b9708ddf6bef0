// The requests of the fishing contests at the towns' ponds: the contest, the casts of who takes part, and the angler's grade.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/obj.h"

class CharacterBase;
class NetMessageContext;

namespace NetworkHelper {
// ---- the contest of the town on screen
void SendPondFishingContestOpen(); // opening joins, too
void SendPondFishingContestJoin();
void SendPondFishingContestRewardInfo(); // its answer shows what the player has won, or that he has caught nothing
void SendPondFishingContestRewardCollect(Ptr<CharacterBase> playerCharacter);
Ref<NetMessageContext> SendPondFishingTokenAdd(int crystals); // one turn more, at the price that the player was shown

// ---- of other towns: the answer renews GameSession's FishingPaper
Ref<NetMessageContext> SendPondFishingContestPaper();

// ---- a cast: it begins with a fish, and ends with its catch or its loss
Ref<NetMessageContext> SendPondFishingPlayBegin(int sizeUpHit); // its answer names the fish
// The time is in whole seconds, in spite of its name. ticketRef: 0 unless the fish was caught by itself, for a ticket.
void SendPondFishingPlayEnd(int fishRef, int fishSize, int playTimeMS, int16_t lineTension, int ticketRef);
void SendPondFishingPlayMissed(int fishRef, int fishSize, int playTimeMS, int16_t lineTension, int ticketRef);

// ---- the angler's grade
void SendPondFishingGradeReward(Vec2 position); // the tickets fly from that point of the UI
}
