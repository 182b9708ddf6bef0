#pragma once
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_type1.h"

// Tells that the barn or the silo is full. UIManager::StorageFull opens it.
class StorageFullWidget final : public PopupBaseType1 { // TODO its gauge, and the ways out
public:
    static constexpr char Id[] = "Storage Full Widget";
    Blueprint::StuffType storageType = {};
};
