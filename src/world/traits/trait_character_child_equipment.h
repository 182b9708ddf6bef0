#pragma once
#include "core/resources/poolable_component.h"

class CharacterBase;
enum class EquipmentSocket : int32_t;

// On an item that a character wears. Puts another item into a socket for as long as the first one is worn.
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
