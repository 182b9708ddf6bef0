/*
 * Shows a price as an icon and an amount, and limits how fast a button can be clicked again. Set
 * chooses the icon and the button's sprite, then ShowAmount writes the text and Center places
 * both. AfterUpdate rewrites the text only when the player becomes able or unable to pay, but
 * centres each time.
 */
#include "ui/framework/items/price_view.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/buttons/t_double_click_button.h"

COMPONENT(PriceView, Component, (isCost, shortColor), (OnClick))

void PriceView::Set(TItem now) {
    price = now;
    // This relies on Coin, Crystal, Heart and Exp being adjacent in TItemType.
    bool isMoney = price.type >= TItemType::Coin && price.type <= TItemType::Exp;
    icon->SetActive(price.count > 0);
    icon->spriteName = isMoney ? Name(price.type) : "";
    goods->texture = isMoney ? nullptr : price.Icon();
    const bool spendsCrystals = price.type == TItemType::Crystal && price.count > 0;
    if (isCost && Get<PushButton>()) Get<SpriteView>()->spriteName = spendsCrystals ? "BtBlue" : "BtGreen";
    ShowAmount();
    Center();
}

void PriceView::SetText(const std::string& text) {
    // An empty price is always payable, so AfterUpdate won't replace the text set below.
    Set({});
    amount->text = text;
    Center();
}

void PriceView::ShowAmount() {
    isShownRed = isCost && !CanPay();
    std::string text = price.count > 0 ? ToNumberString(price.count) : StringUtil::GetUIString("Price_Free");
    amount->text = isShownRed ? gfx::ColorMarkup(shortColor) + text + "[-]" : text;
}

void PriceView::Center() {
    constexpr float Gap = 5;
    float iconRoom = icon->object->ActiveSelf() ? icon->size.x + Gap : 0;
    // An icon of 30 and a text of 45 take up 80 with the gap: the row starts at -40, the icon's
    // centre is at -25 and the text's at 17.5.
    float left = -(iconRoom + amount->TextSize().x) / 2;
    icon->object->position.x = left + icon->size.x / 2;
    amount->object->position.x = iconRoom / 2;
}

void PriceView::OnClick() {
    constexpr double tapTooMany = 0.5; // seconds
    bool canPayAgain = On();           // false: the click has closed the screen
    if (!canPayAgain || TDoubleClickButton::WillAskFirst(object)) return;
    if (price.type == TItemType::Crystal && price.count > 0)
        UITouches->IgnoreClicksUntilCalm(object, tapTooMany);
    else
        UITouches->IgnoreClicks(object, tapTooMany);
}

void PriceView::AfterUpdate() {
    Component::AfterUpdate();
    // Red and payable are opposites for a cost, so equal values mean the text is out of date.
    if (isCost && isShownRed == CanPay()) ShowAmount();
    Center();
}
