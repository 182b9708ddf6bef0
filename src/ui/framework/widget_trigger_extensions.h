// Streams that notify other code of a screen's WidgetMoments. They complete when the screen is destroyed, or
// immediately if it is null:
//   OnHideAsObservable(shop).First().Subscribe(this, [this](auto) { GoOn(); });
#pragma once
#include "ui/framework/widget_base_ex.h"

inline Stream<WidgetMoment> MomentsOf(Ptr<WidgetBase> widget, WidgetMoment moment) {
    return widget ? widget->On(moment) : Stream<WidgetMoment>();
}

inline auto OnShowAsObservable(Ptr<WidgetBase> widget) { return MomentsOf(widget, WidgetMoment::OnShow); }
inline auto OnHideAsObservable(Ptr<WidgetBase> widget) { return MomentsOf(widget, WidgetMoment::OnHide); }
inline auto OnBeginExpandAsObservable(Ptr<WidgetBaseEx> w) { return MomentsOf(w, WidgetMoment::OnBeginExpand); }
inline auto OnEndExpandAsObservable(Ptr<WidgetBaseEx> w) { return MomentsOf(w, WidgetMoment::OnEndExpand); }
inline auto OnBeginShrinkAsObservable(Ptr<WidgetBaseEx> w) { return MomentsOf(w, WidgetMoment::OnBeginShrink); }
inline auto OnEndShrinkAsObservable(Ptr<WidgetBaseEx> w) { return MomentsOf(w, WidgetMoment::OnEndShrink); }
inline auto OnUpdateViewAsObservable(Ptr<WidgetBaseEx> w) { return MomentsOf(w, WidgetMoment::OnUpdateView); }
