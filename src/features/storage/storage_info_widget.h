#pragma once
#include "ui/framework/widget_base.h"

// How full the barn or the silo is, while goods fly there.
class StorageInfoWidget final : public WidgetBase { // TODO the gauge
public:
    static constexpr char Id[] = "Storage Info Widget";
    void AddFX(bool /*isSeed*/, int64_t /*fxID*/) {}
};
