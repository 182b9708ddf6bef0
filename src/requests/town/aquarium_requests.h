// Requests about the aquarium and its fish. A town has only one, so the requests don't contain its ID.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- the building
Ref<NetMessageContext> SendAquariumAdd(int aquariumRefID, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendAquariumMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
// For these three, the caller must lock the aquarium first, and add its Unlock to the returned context.
Ref<NetMessageContext> SendAquariumUpgrade(int aquariumRefID); // `aquariumRefID`: the next grade
Ref<NetMessageContext> SendAquariumComplete();                 // call this when the construction time is up
Ref<NetMessageContext> SendAquariumCompleteNow(int aquariumRefID, int costCrystalSum);

// ---- the fish
// Moves a fish from the keepnet to its tank, or shows that the tank is full. Does nothing while the keepnet is locked.
void SendAquariumFishAdd(int fishRefID, int16_t fishGrade, int fishSize);
Ref<NetMessageContext> SendAquariumFishSell(int fishNo, int fishRefID); // releases the fish, without payment
// These three lock the aquarium, and send nothing while it is locked.
void SendAquariumFishRewardCollect(int reward, Ptr<SceneObject> target); // `reward` coins fly from `target`
void SendAquariumFishFeed(Blueprint::FishHabitat habitat);               // feeds the fish in another player's town
void SendAquariumFishFeedRewardCollect(Blueprint::FishHabitat habitat);  // thanks the friend who has fed them
}
