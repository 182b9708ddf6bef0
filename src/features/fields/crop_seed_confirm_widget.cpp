/*
 * Fills the grid of a question popup with one cell for each seed ID in items, over a backscreen.
 */
#include "features/fields/crop_seed_confirm_widget.h"
#include "engine/object/component_type.h"

COMPONENT(CropSeedConfirmWidget, AnswerPopup)

void CropSeedConfirmWidget::OnSetupView() {
    AnswerPopup::OnSetupView();
    UseBackscreen();
}

void CropSeedConfirmWidget::OnUpdateView() {
    AnswerPopup::OnUpdateView();
    TItems icons;
    for (int32_t seed : items) icons.push_back({TItemType::Stuff, seed, /*count=*/1});
    seeds->SetItems(icons);
}
