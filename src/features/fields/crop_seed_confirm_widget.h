#pragma once
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_type1.h"

// Asks before the last seeds of a crop are used up. WidgetManager::CropSeedConfirm shows it.
class CropSeedConfirmWidget final : public PopupBaseType1 { // TODO the seeds, and the buttons
public:
    static constexpr char Id[] = "Crop Seed Confirm Widget";
    std::vector<int32_t> items;
    Action<> okHandler, cancelHandler;
};
