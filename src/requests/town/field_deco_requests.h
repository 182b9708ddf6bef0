// Requests about decorations, tiles and name plates. Positions are in the area on screen.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendArtifactItemBuy(int artifactRefId); // the artifact goes into storage

// Adding takes the object out of storage, and removing puts it back.
Ref<NetMessageContext> SendFieldDecoAdd(int artifactRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendFieldDecoMove(int64_t fieldDecoId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
void SendFieldDecoRemove(int64_t fieldDecoId);
void SendFieldDecoRemoveByRef(int artifactRef);

Ref<NetMessageContext> SendNamePlateAdd(int artifactRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendNamePlateMove(int64_t fieldDecoNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
void SendNamePlateRemove(int fieldDecoNo);
void SendNamePlateTextChange(int fieldDecoNo, std::string text);
}
