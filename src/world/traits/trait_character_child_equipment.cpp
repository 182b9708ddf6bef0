/*
 * Equips the wearer with a second item when the first one is loaded, and empties that socket when
 * the first one is freed. `actor` remembers the wearer in between.
 */
#include "world/traits/trait_character_child_equipment.h"
#include "characters/base/character_base.h"
#include "characters/looks/equipment_item.h"
#include "engine/object/component_type.h"

COMPONENT(TraitCharacterChildEquipment, PoolableComponent, (modelName, bundleNumber, socket))

void TraitCharacterChildEquipment::OnLoadPool() {
    actor = object->GetInParents<CharacterBase>();
    if (!actor) return;
    auto item = New<EquipmentItem>();
    item->ModelName = modelName;
    item->BundleNumber = bundleNumber;
    item->Socket = socket;
    actor->ChangeSocketItem(socket, item, /*playAnim=*/false);
}

void TraitCharacterChildEquipment::OnFreePool() {
    // The wearer is forgotten before the call, so freeing twice, or without a wearer, changes
    // nothing.
    if (auto wearer = std::exchange(actor, nullptr)) wearer->ChangeSocketItem(socket, nullptr, /*playAnim=*/false);
}
