// Components on the models of clothes, accessories and mannequins, which describe how to dress a character with them.
#pragma once
#include "engine/object/component.h"

enum class EquipmentSocket : int32_t;

// Describes where an accessory sits on a body.
struct TraitCharacterAccSocket final : Component {
    Vec3 offset, eulerAngle;
};

// Marks an accessory that is worn in one socket, but attached to the bone of another.
struct TraitCharacterAttachment final : Component {
    EquipmentSocket socket = {};
};

// Marks an accessory that is hardly visible from the front.
struct TraitWornOnTheBack final : Component {};

// Names the template with a tail's animation clips. It is in "Animations/", unless bundleNumber is negative.
struct TraitCharacterTail final : Component {
    std::string animSetName;
    int bundleNumber = 0;
};

// How a mannequin looks under the clothes that it shows.
struct TraitMannequin final : Component {
    int32_t PartMaleHairColorRefID = 0, PartMaleSkinColorRefID = 0;
    int32_t PartMaleBodyID = 10001, PartMaleHairID = 10000, PartMaleFaceID = 10002;
    int32_t PartFemaleHairColorRefID = 0, PartFemaleSkinColorRefID = 0;
    int32_t PartFemaleBodyID = 10004, PartFemaleHairID = 10003, PartFemaleFaceID = 10005;
};
