/*
 * Declares a seat that takes its places from the base class and adds a sit type and a check on its
 * occupants.
 */
#pragma once
#include "engine/object/enum_type.h"
#include "world/action_points/trait_prop_action_point_seats.h"

NAMED_ENUM(SitType, Chair, Recliner, Swing, BenchTable)

// A chair, bench, recliner or swing.
class TraitPropActionPointSit : public TraitPropActionPointSeats {
public:
    SitType sitType = SitType::Chair;

    bool IsSomebodyGettingOnOrOff() const;
};
