// Requests that furnish the player's house. Every callback may be absent, and follows any answer unless it is said
// otherwise. What the player has changed in the room ahead of a request that is refused is shown as it was.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
// ---- furniture
void SendDecoItemAdd(int itemRefId, Ref<Orvo::GrPos3> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
// The caller has moved the piece.
void SendDecoItemMove(int64_t decoId, Ref<Orvo::GrPos3> pos, Blueprint::Direction dir);
void SendDecoItemRemove(int64_t decoId, Action<> nextFun);
void SendHouseInteriorRemoveAll(Action<> ackHandler);                                  // and the coverings
void SendFurnitureCollectionReward(int collectionRefID, Ref<GOAction<>> equipHandler); // which follows only a success

// ---- coverings: single slots, of which a FurnitureRef of 0 is bared; all slots; all slots that have that covering
void SendLinoleumReplace(List<Ref<Orvo::Linoleum>> linoleumList, Ref<GOAction<>> ackHandler);
void SendWallpaperReplace(List<Ref<Orvo::WallPaper>> wallPaperList, Ref<GOAction<>> ackHandler);
void SendPartitionReplace(List<Ref<Orvo::Partition>> partitionList, Ref<GOAction<>> ackHandler);
void SendLinoleumAddAll(int linoleumRef, Action<> ackHandler);
void SendWallPaperAddAll(int wallpaperRef, Action<> ackHandler);
void SendLinoleumRemoveByRef(int linoleumRef, Action<> ackHandler);
void SendWallPaperRemoveByRef(int wallpaperRef, Action<> ackHandler);
void SendPartitionRemoveByRef(int partitionRef, Action<> ackHandler);
}
