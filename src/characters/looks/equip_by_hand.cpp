/*
 * Turns an object placed below a character into its body or hair: once updateNow is set, the next
 * Update registers the object with the character, shares the bones and applies the colours.
 */
#include "characters/looks/equip_by_hand.h"
#include "characters/base/character_base.h"
#include "characters/looks/character_outfit.h"
#include "engine/object/component_type.h"

COMPONENT(EquipBody, Component, (skinTintColor, updateNow))
COMPONENT(EquipHair, Component, (color1, color2, color3, rimColor, rimPower, updateNow))

static Ptr<CharacterBase> AttachToWearer(Ptr<SceneObject> part, EquipmentSocket socket) {
    auto wearer = part->GetInParents<CharacterBase>();
    auto resource = New<EquipmentResource>(part->name);
    resource->SceneObject = part;
    wearer->SetEquipmentResource(socket, resource);
    wearer->ShareBones(part);
    return wearer;
}

void EquipBody::Update() {
    // Reading the flag also resets it, so a request is carried out once and not in every frame.
    if (!std::exchange(updateNow, false)) return;
    AttachToWearer(object, EquipmentSocket::Body);
    CharacterHelper::SetBodySkinColor(object, skinTintColor, /*rimPower=*/4);
}

void EquipHair::Update() {
    if (!std::exchange(updateNow, false)) return;
    AttachToWearer(object, EquipmentSocket::Hair)->ChangeHairColor({color1, color2, color3, rimColor, rimPower});
}
