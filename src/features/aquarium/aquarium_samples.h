// Used by the samples of the aquarium and of fishing.
#pragma once

void BuildSampleAquarium(); // adds a second-grade aquarium to the town, with a full river tank
