// What appears by itself in the field. Called when the town is set up, after its slots have been loaded.
#pragma once

namespace Jobs {
void ApplyAnimal(); // as many as the map has slots for
}
