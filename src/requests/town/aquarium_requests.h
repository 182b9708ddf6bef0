// The aquarium and its fish. A town has one, so no request names it.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- the building. Its lock is the caller's, who names it in the context.
Ref<NetMessageContext> SendAquariumAdd(int aquariumRefID, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendAquariumMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendAquariumUpgrade(int aquariumRefID); // the row of the next grade
Ref<NetMessageContext> SendAquariumComplete();                 // when its building time is over
Ref<NetMessageContext> SendAquariumCompleteNow(int aquariumRefID, int costCrystalSum);

// ---- its fish
// From the keepnet; tells of a full tank. Nothing is sent while another request about the keepnet is under way.
void SendAquariumFishAdd(int fishRefID, int16_t fishGrade, int fishSize);
Ref<NetMessageContext> SendAquariumFishSell(int fishNo, int fishRefID); // releases it
// The other three lock the aquarium, and send nothing while it is locked.
void SendAquariumFishRewardCollect(int reward, Ptr<SceneObject> target); // so many of their coins, from the target
void SendAquariumFishFeed(Blueprint::FishHabitat habitat);               // in another player's town
void SendAquariumFishFeedRewardCollect(Blueprint::FishHabitat habitat);  // the owner takes note of a friend's feeding
}
