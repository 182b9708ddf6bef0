/*
 * Registers the components that describe clothes, accessories and mannequins, each with its base
 * and the fields in brackets. TraitWornOnTheBack has no fields: its presence on a model is all it
 * says.
 */
#include "world/traits/character_traits.h"
#include "characters/looks/equipment_item.h"
#include "engine/object/component_type.h"

COMPONENT(TraitCharacterAccSocket, Component, (offset, eulerAngle))
COMPONENT(TraitCharacterAttachment, Component, (socket))
COMPONENT(TraitWornOnTheBack, Component)
COMPONENT(TraitCharacterTail, Component, (animSetName, bundleNumber))
COMPONENT(TraitMannequin, Component,
    (PartMaleHairColorRefID, PartMaleSkinColorRefID, PartMaleBodyID, PartMaleHairID, PartMaleFaceID,
        PartFemaleHairColorRefID, PartFemaleSkinColorRefID, PartFemaleBodyID, PartFemaleHairID, PartFemaleFaceID))
