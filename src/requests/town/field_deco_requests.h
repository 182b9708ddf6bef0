// Requests about decorations, tiles and name plates, in the area on screen. `nextFun` follows any answer, and may be null.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
// Buys one into storage. Only one of the two follows.
void SendArtifactItemBuy(int artifactRefId, Ref<GOAction<>> nextFun, Ref<GOAction<>> failFun);

// The adds take one from storage, the removals put them there.
void SendFieldDecoAdd(int artifactRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
void SendFieldDecoMove(int64_t fieldDecoId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
void SendFieldDecoRemove(int64_t fieldDecoId);
void SendFieldDecoRemoveByRef(int artifactRef);

void SendNamePlateAdd(int artifactRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
void SendNamePlateMove(int64_t fieldDecoNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
void SendNamePlateRemove(int fieldDecoNo);
void SendNamePlateTextChange(int fieldDecoNo, std::string text);
}
