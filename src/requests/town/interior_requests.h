// Requests that furnish the player's house. What the player has changed in the room ahead of a request that is refused is
// shown as it was.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- furniture
Ref<NetMessageContext> SendDecoItemAdd(int itemRefId, Ref<Orvo::GrPos3> pos, Blueprint::Direction dir);
// The caller has moved the piece.
void SendDecoItemMove(int64_t decoId, Ref<Orvo::GrPos3> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendDecoItemRemove(int64_t decoId);
Ref<NetMessageContext> SendHouseInteriorRemoveAll(); // and the coverings
Ref<NetMessageContext> SendFurnitureCollectionReward(int collectionRefID);

// ---- coverings: single slots, of which a FurnitureRef of 0 is bared; all slots; all slots that have that covering
Ref<NetMessageContext> SendLinoleumReplace(List<Ref<Orvo::Linoleum>> linoleumList);
Ref<NetMessageContext> SendWallpaperReplace(List<Ref<Orvo::WallPaper>> wallPaperList);
Ref<NetMessageContext> SendPartitionReplace(List<Ref<Orvo::Partition>> partitionList);
Ref<NetMessageContext> SendLinoleumAddAll(int linoleumRef);
Ref<NetMessageContext> SendWallPaperAddAll(int wallpaperRef);
Ref<NetMessageContext> SendLinoleumRemoveByRef(int linoleumRef);
Ref<NetMessageContext> SendWallPaperRemoveByRef(int wallpaperRef);
Ref<NetMessageContext> SendPartitionRemoveByRef(int partitionRef);
}
