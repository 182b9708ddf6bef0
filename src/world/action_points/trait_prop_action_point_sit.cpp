/*
 * Registers the sitting places and checks whether an occupant is just sitting down or getting up.
 */
#include "world/action_points/trait_prop_action_point_sit.h"
#include "characters/base/character_base.h"
#include "engine/object/component_type.h"
#include <algorithm>

COMPONENT(TraitPropActionPointSit, TraitPropActionPointSeats, (sitType), ())

bool TraitPropActionPointSit::IsSomebodyGettingOnOrOff() const {
    using enum Orvo::E_CHARACTER_STATE;
    // Free places hold null, so `who` is tested before its state is read.
    return std::ranges::any_of(occupants, [](auto& who) { return who && who->IsInState({SIT_START, SIT_END}); });
}
