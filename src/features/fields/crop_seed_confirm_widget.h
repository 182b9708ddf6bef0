#pragma once
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/popups/answer_popup.h"

// Asks for confirmation before the last seeds of a crop are used up. WidgetManager::CropSeedConfirm shows it.
class CropSeedConfirmWidget final : public AnswerPopup {
public:
    static constexpr char Id[] = "Crop Seed Confirm Widget";
    std::vector<int32_t> items; // the IDs of the seeds

    void OnNavigateBack() override { OnClickNo(); }

private:
    void OnSetupView() override;
    void OnUpdateView() override;

    Child<TItemGrid> seeds{"Child/Item/Grid"};
};
