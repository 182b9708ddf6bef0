// Jobs that keep the artifact mixers in step with the server. The machine in the town follows its model by itself.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine PrepareArtifactMixer(); // until the town is left, the models follow the clock, and the tip icon follows them

Routine ApplyArtifactMixerChanges(List<Ref<Orvo::ArtifactMixerChangeBase>> changes); // the next two
void UpdateArtifactMixerData(List<Ref<Orvo::ArtifactMixerChangeBase>> changes);
void ApplyArtifactMixer(List<Ref<Orvo::ArtifactMixerChangeBase>> changes); // an open screen shows new helpers
}
