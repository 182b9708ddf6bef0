// Requests that furnish the player's house. If the server refuses a change that is already visible, the room is reset.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- furniture
Ref<NetMessageContext> SendDecoItemAdd(int itemRefId, Ref<Orvo::GrPos3> pos, Blueprint::Direction dir);
// The caller should also move the furniture on screen, otherwise it only moves when the response arrives.
void SendDecoItemMove(int64_t decoId, Ref<Orvo::GrPos3> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendDecoItemRemove(int64_t decoId);
Ref<NetMessageContext> SendHouseInteriorRemoveAll(); // removes all furniture, wallpapers, floors and partitions
Ref<NetMessageContext> SendFurnitureCollectionReward(int collectionRefID);

// ---- coverings: wallpapers, floors and partitions
// The Replace functions change single slots; a FurnitureRef of 0 removes a slot's covering. The AddAll functions cover
// all slots. The RemoveByRef functions clear all slots that have this covering.
Ref<NetMessageContext> SendLinoleumReplace(List<Ref<Orvo::Linoleum>> linoleumList);
Ref<NetMessageContext> SendWallpaperReplace(List<Ref<Orvo::WallPaper>> wallPaperList);
Ref<NetMessageContext> SendPartitionReplace(List<Ref<Orvo::Partition>> partitionList);
Ref<NetMessageContext> SendLinoleumAddAll(int linoleumRef);
Ref<NetMessageContext> SendWallPaperAddAll(int wallpaperRef);
Ref<NetMessageContext> SendLinoleumRemoveByRef(int linoleumRef);
Ref<NetMessageContext> SendWallPaperRemoveByRef(int wallpaperRef);
Ref<NetMessageContext> SendPartitionRemoveByRef(int partitionRef);
}
