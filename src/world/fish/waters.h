// The waters, where fish live.
#pragma once
#include "engine/math/vec3.h"
#include "protocol/names.h"
#include <optional>

std::optional<Blueprint::FishHabitat> HabitatAt(Vec3 spot); // by its cell; none on land, and off the map

void ShowRipples(Vec3 spot); // as an answer to a touch
