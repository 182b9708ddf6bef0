#pragma once
#include "ui/framework/widget_base.h"

// The banners of offers and events.
class EventBannerWidget final : public WidgetBase { // TODO the banners
public:
    static constexpr char Id[] = "EventBanner Widget";
    void RefreshView() {}
};
