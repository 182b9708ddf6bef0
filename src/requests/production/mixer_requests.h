// Requests about the artifact mixer. The caller has locked its model and names it in the context.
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
