#include "ui/framework/popups/handing_over.h"
#include "state/avatar/shortfall.h"
#include "ui/framework/widget_manager.h"

void HandOver(List<Ref<Orvo::MaterialItem>> goods, Action<> then, int depth) {
    auto& widgets = WidgetManager::Instance();
    Action<> askForSeeds = [=] { WidgetManager::Instance().CropSeedConfirm(goods, then); };
    if (Shortfall::Of(goods).IsNone())
        askForSeeds();
    else
        widgets.CrystalPayment(goods, askForSeeds, nullptr, depth);
}
