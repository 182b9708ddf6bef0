#pragma once
#include "engine/ui/scroll_view.h"

// A scroll view whose content counts as reaching at least as far to the right as its view is wide.
class TFactoryScrollView final : public ScrollView {
public:
    Bounds ContentBounds() override;
};
