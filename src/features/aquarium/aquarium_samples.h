// Used by the aquarium and fishing samples.
#pragma once

void BuildSampleAquarium(); // adds a second-grade aquarium to the town, with a full river tank
