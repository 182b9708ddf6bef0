/*
 * Shows one offer of the currency shop and starts its purchase when the player taps the button.
 * UpdateData keeps the offer in slotData, which the price display, the tap handler and the
 * template's scripts then share. Platform prices can arrive late, so the slot redraws its price
 * when the product list changes.
 */
#include "features/shops/currency/multi_shop_slot.h"
#include "core/locale/number_extensions.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/shops/currency/money_shop.h"
#include "features/shops/offers/offer_payment.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "state/data_manager.h"
#include "state/session/iap_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/script/script_component.h"

COMPONENT(MultiShopSlot, Component, (), (OnClickBuy))

namespace {
// Lets scripts read the fields of an offer by name. An unknown name gives null.
struct SlotDataView final : ScriptViewOf<Ref<MultiShopSlotData>> {
    using ScriptViewOf::ScriptViewOf;
    std::string Text() const override { return "offer " + seen->Name; }
    ScriptValue Get(const ScriptValue& key) override {
        std::pair<const char*, ScriptValue> fields[] = {{"Index", seen->Index}, {"Name", seen->Name},
            {"BgSpriteName", seen->BgSpriteName}, {"TextureName", seen->TextureName}, {"SaleItem", seen->SaleItem},
            {"CostCrystal", seen->CostCrystal}, {"CostTicket", seen->CostTicket}, {"Amount", seen->Amount},
            {"FameBonusDiaQty", seen->FameBonusDiaQty}};
        for (auto& [name, value] : fields)
            if (key.Text() == name) return value;
        return nullptr;
    }
};

// Registered during static initialization. For objects of other types it returns null.
const bool seen = AddScriptView([](const Ref<Obj>& object) -> Ref<ScriptObject> {
    auto data = As<MultiShopSlotData>(object);
    return data ? New<SlotDataView>(data) : nullptr;
});
}

void MultiShopSlot::OnEnable() {
    Component::OnEnable();
    DataManager::Instance().IAP->ProductUpdatedAt.Subscribe(WhileOn(), [this](DateTime) { // the prices have arrived
        // The slot can be enabled before UpdateData has given it an offer.
        if (slotData) ShowPrice();
    });
}

void MultiShopSlot::UpdateData(Ref<MultiShopSlotData> cellData) {
    slotData = cellData;
    ShowPrice();
    background->spriteName = slotData->BgSpriteName;
    product->texture = ResourceHelper::GetItemIconTextureByName(slotData->TextureName);
    name->text = slotData->Name;
    fameIcon->SetActive(slotData->FameBonusDiaQty > 0);
    fameBonus->text = "+" + ToNumberString(slotData->FameBonusDiaQty);
    ScriptComponentExtension::CallScript(object, "UpdateData", {slotData});
}

void MultiShopSlot::ShowPrice() {
    // SaleItem must be checked first, because an offer made from one may have CostCrystal set too.
    // The last branch needs CostTicket to be set.
    if (slotData->SaleItem)
        OfferPayment::ShowPrice(price, slotData->SaleItem);
    else if (slotData->CostCrystal > 0)
        price->Set(TItem::Crystals(slotData->CostCrystal));
    else
        price->Set(TItem::Of(TItemType::Ticket, *slotData->CostTicket));
    OfferPayment::UpdatePriceButton(price);
    // A player short of tickets gets a disabled button. One short of crystals can still tap,
    // because OnClickBuy then leads to the crystal page.
    price->Get<TButtonEnabler>()->enableButton = price->Price().type != TItemType::Ticket || price->CanPay();
}

void MultiShopSlot::OnClickBuy() {
    if (QuillonHubMain::InProgressIAP()) return;
    if (!price->CanPay()) return ShowMoneyShop(TItemType::Crystal);
    // Pay checks the price again and calls OnClick only for offers that the platform's store
    // doesn't sell.
    slotData->SaleItem ? OfferPayment::Pay(slotData->SaleItem, price->object, slotData->OnClick) : slotData->OnClick();
}
