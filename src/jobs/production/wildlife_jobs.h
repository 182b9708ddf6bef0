// What appears by itself in the field. Both are called when the town is set up, after its slots have been loaded.
#pragma once

namespace Jobs {
void ApplyAnimal(); // as many as the map has slots for
void ApplyFlower();
}
