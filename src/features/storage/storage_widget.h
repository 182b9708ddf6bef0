#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// What is in the barn and the silo.
class StorageWidget final : public PopupBaseType1 { // TODO the screen
public:
    static constexpr char Id[] = "Storage Widget";
    bool hideTab = false; // only the tab that opens is shown
    void UpdateStorageUpgrade() {}
};
