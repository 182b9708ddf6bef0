/*
 * Fills the popup that offers more time for an order, and carries out the player's answer. The two
 * registered widgets differ only in the OrderKind that they pass to the shared base class. Both
 * buttons close the popup before they act.
 */
#include "features/orders/order_extend_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/quests/quest_popups.h"

COMPONENT(TimeOrderExtendWidget, PopupBaseType1, (), (OnClickButton, OnClickNo))
COMPONENT(WillowOrderExtendWidget, PopupBaseType1, (), (OnClickButton, OnClickNo))

void OrderExtendWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    // Read once, so that the time and the price come from the same extension.
    auto extension = kind.NextExtension();
    ShowOrderReward(kind.Rewards(), *rewardItem, *fameCount);
    remainCount->text =
        StringUtil::GetUIString("TimeOrder_Left", ToNumberString(kind.Current()->GetStatus().remainExtendCount));
    desc->text = kind.ExtensionText(StringUtil::GetShortTimeSpanString(Minutes(extension.minutes), /*skipZero=*/true));
    ShowPriceOn(price->object, extension.price);
}

void OrderExtendWidget::OnClickButton() {
    if (!IsExpanded() || kind.Current()->IsLocked()) return;
    OnClickClose();
    // `price` still holds what OnUpdateView set, so the player pays the amount that was shown.
    if (price->CanPay())
        kind.SendExtend();
    else
        OpenShopFor(price->Price());
}

void OrderExtendWidget::OnClickNo() {
    if (!IsExpanded()) return;
    OnClickClose();
    kind.GiveUpWithMessage();
}
