#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"

static Ref<Orvo::MaterialItem> SampleNeed(SampleThings::Goods kind, int16_t count) {
    auto needed = New<Orvo::MaterialItem>();
    needed->ItemRef = kind;
    needed->Count = count;
    return needed;
}

SAMPLE("CrystalPayment Widget") {
    using namespace SampleThings;
    Own(TItem::Crystals(40));
    Own(GoodsOf(Wheat, 2));
    List<Ref<Orvo::MaterialItem>> needs = {SampleNeed(Wheat, 5), SampleNeed(Milk, 2), SampleNeed(Egg, 1)};
    WidgetManager::Instance().CrystalPayment(needs, /*onOkay=*/nullptr);
}

SAMPLE("CrystalPayment Widget: a seed") {
    DataManager::Instance().MyAvatar->Level = 20;
    auto seed = SampleNeed(SampleThings::Carrot, 1);
    WidgetManager::Instance().CrystalPaymentForCrop(seed, /*crystalCosts=*/2, /*onOkay=*/nullptr);
}
