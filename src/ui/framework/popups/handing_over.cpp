/*
 * Chains two popups in front of an action: payment for missing goods, then confirmation for seeds.
 * Without a shortfall the chain starts at the second one. The other functions tell in advance
 * whether a question is needed, and find or close the two popups by their ids.
 */
#include "ui/framework/popups/handing_over.h"
#include "features/fields/crop_seed_confirm_widget.h"
#include "features/shops/currency/crystal_payment_widget.h"
#include "protocol/factory.h"
#include "state/avatar/shortfall.h"
#include "state/data_helper.h"
#include "ui/framework/widget_manager.h"

void AskBeforeHandingOver(List<Ref<Orvo::MaterialItem>> goods, Action<> then, int depth) {
    // Captures copies, because the payment popup can call this after the function has returned.
    auto askForSeeds = [=] { WidgetManager::Instance().CropSeedConfirm(goods, then); };
    if (Shortfall::Of(goods).IsNone()) return askForSeeds();
    WidgetManager::Instance().CrystalPayment(goods, askForSeeds, /*onCancel=*/nullptr, depth);
}

bool MustAskBeforeHandingOver(List<Ref<Orvo::MaterialItem>> goods) {
    auto usesUpSeeds = [](auto& item) { return DataHelper::IsEmptyCropAfterSupply(item->ItemRef, item->Count, 0); };
    // The order matches the chain: seeds are only looked at when nothing is missing.
    return !Shortfall::Of(goods).IsNone() || std::ranges::any_of(goods, usesUpSeeds);
}

bool IsAskingToHandOver() {
    auto& widgets = WidgetManager::Instance();
    return widgets.IsActive(CrystalPaymentWidget::Id) || widgets.IsActive(CropSeedConfirmWidget::Id);
}

void StopAskingToHandOver() {
    for (auto* popup : {CrystalPaymentWidget::Id, CropSeedConfirmWidget::Id}) WidgetManager::Instance().Hide(popup);
}
