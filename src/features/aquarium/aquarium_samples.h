// For the samples of the aquarium and of fishing.
#pragma once

void BuildSampleAquarium(); // the town has one of the second grade, whose river tank is full
