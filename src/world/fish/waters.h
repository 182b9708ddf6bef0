// Helpers for the water that fish live in.
#pragma once
#include "engine/math/vec3.h"
#include "protocol/names.h"
#include <optional>

std::optional<Blueprint::FishHabitat> HabitatAt(Vec3 spot); // nullopt on land and outside the map

void ShowRipples(Vec3 spot);
