// Where fish live.
#pragma once
#include "engine/math/vec3.h"
#include "protocol/names.h"
#include <optional>

std::optional<Blueprint::FishHabitat> HabitatAt(Vec3 spot); // by its cell; none on land, and off the map
