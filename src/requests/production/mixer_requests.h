// Requests about the artifact mixer. The caller must lock the mixer first, and add its Unlock to the returned context.
#pragma once
#include "protocol/list.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendArtifactMixerItemAdd(int eventRef, int artifactMixerNo, List<int32_t> itemRefList);
Ref<NetMessageContext> SendArtifactMixerItemRewardCollect(int artifactMixerNo);
Ref<NetMessageContext> SendArtifactMixerItemFinishNow(int artifactMixerNo, int costCrystal);
Ref<NetMessageContext> SendArtifactMixerSlotAdd(int artifactMixerNo);
Ref<NetMessageContext> SendArtifactMixerHelp(int64_t artifactMixerNo);
}
