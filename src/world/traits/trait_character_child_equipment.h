#pragma once
#include "core/resources/poolable_component.h"

class CharacterBase;
enum class EquipmentSocket : int32_t;

// For something that a character wears: puts another item into a socket for as long as it is worn.
class TraitCharacterChildEquipment final : public PoolableComponent {
public:
    std::string modelName;
    int bundleNumber = 0;
    EquipmentSocket socket = {};

    void OnLoadPool() override;
    void OnFreePool() override;

private:
    Ptr<CharacterBase> actor; // the character that has the item
};
