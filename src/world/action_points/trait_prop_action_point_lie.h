#pragma once
#include "world/action_points/trait_prop_action_point_seats.h"

// A bed or a mat.
class TraitPropActionPointLie : public TraitPropActionPointSeats {};
