// Used by the aquarium and fishing samples.
#pragma once

void BuildSampleAquarium(); // adds a grade 2 aquarium with a full river tank to the town
