#include "ui/framework/popups/handing_over.h"
#include "features/fields/crop_seed_confirm_widget.h"
#include "features/shops/currency/crystal_payment_widget.h"
#include "state/avatar/shortfall.h"
#include "ui/framework/widget_manager.h"

void AskBeforeHandingOver(List<Ref<Orvo::MaterialItem>> goods, Action<> then, int depth) {
    auto askForSeeds = [=] { WidgetManager::Instance().CropSeedConfirm(goods, then); };
    if (Shortfall::Of(goods).IsNone()) return askForSeeds();
    WidgetManager::Instance().CrystalPayment(goods, askForSeeds, /*onCancel=*/nullptr, depth);
}

bool IsAskingToHandOver() {
    auto& widgets = WidgetManager::Instance();
    return widgets.IsActive(CrystalPaymentWidget::Id) || widgets.IsActive(CropSeedConfirmWidget::Id);
}

void StopAskingToHandOver() {
    for (auto* popup : {CrystalPaymentWidget::Id, CropSeedConfirmWidget::Id}) WidgetManager::Instance().Hide(popup);
}
