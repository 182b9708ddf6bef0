#pragma once
#include "world/traits/trait_prop_action_point_seats.h"

// A bed or a mat.
class TraitPropActionPointLie : public TraitPropActionPointSeats {};
