/*
 * Sends the entered coupon code to the server, and hides the popup after the request.
 */
#include "features/settings/coupon_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "requests/social/gift_requests.h"

COMPONENT(CouponWidget, PopupBaseType1, (), (OnChangeInput, OnClickSubmit))

void CouponWidget::OnSetupView() {
    UseBackscreen();
    uiInput->defaultText = StringUtil::GetUIString("Coupon_Input_Default");
}

void CouponWidget::OnClickSubmit() {
    // The empty check comes first, so that it never takes a lock that no request would release.
    if (uiInput->value.empty() || !requests->TryLock()) return;
    NetworkHelper::SendCouponRewardCollect(uiInput->value)->Unlock(requests)->Then(object, [SELF] { Hide(); });
}
