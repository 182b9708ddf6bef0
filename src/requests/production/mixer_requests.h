// Requests about the artifact mixer. The caller locks its model, and chains Unlock. Any callback may be null.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendArtifactMixerItemAdd(
    int eventRef, int artifactMixerNo, List<int32_t> itemRefList, Ref<GOAction<>> ackHandler);
Ref<NetMessageContext> SendArtifactMixerItemRewardCollect(int artifactMixerNo, Ref<GOAction<>> successFun);
Ref<NetMessageContext> SendArtifactMixerItemFinishNow(int artifactMixerNo, int costCrystal, Ref<GOAction<>> ackHandler);
Ref<NetMessageContext> SendArtifactMixerSlotAdd(int artifactMixerNo, Ref<GOAction<>> ackHandler);
Ref<NetMessageContext> SendArtifactMixerHelp(int64_t artifactMixerNo, Ref<GOAction<>> ackHandler);
}
