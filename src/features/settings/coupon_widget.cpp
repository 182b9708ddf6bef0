#include "features/settings/coupon_widget.h"
#include "engine/object/component_type.h"
#include "foundation/go_action.h"
#include "requests/social/gift_requests.h"

COMPONENT(CouponWidget, PopupBaseType1, (), (OnChangeInput, OnClickSubmit))

void CouponWidget::OnClickSubmit() {
    if (uiInput->value.empty() || std::exchange(isSent, true)) return;
    NetworkHelper::SendCouponRewardCollect(
        uiInput->value, GOAction<>::New(object)->OnLive([SELF] { Hide(); })->ToAction());
}
