#pragma once
#include "core/resources/poolable_component.h"

class CharacterBase;
enum class EquipmentSocket : int32_t;

// A component on an item that characters wear. Puts a second item into a socket for as long as the first one is worn.
class TraitCharacterChildEquipment final : public PoolableComponent {
public:
    std::string modelName;
    int bundleNumber = 0;
    EquipmentSocket socket = {};

    void OnLoadPool() override;
    void OnFreePool() override;

private:
    Ptr<CharacterBase> actor; // the character wearing the item
};
