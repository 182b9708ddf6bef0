// Jobs that keep the artifact mixers in sync with the server. The machine in the town follows its data automatically.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine PrepareArtifactMixer(); // keeps the mixers' data and the tip icon up to date until the player leaves the town

Routine ApplyArtifactMixerChanges(List<Ref<Orvo::ArtifactMixerChangeBase>> changes); // calls the next two functions
void UpdateArtifactMixerData(List<Ref<Orvo::ArtifactMixerChangeBase>> changes);
void ApplyArtifactMixer(List<Ref<Orvo::ArtifactMixerChangeBase>> changes); // shows new helpers on an open screen
}
