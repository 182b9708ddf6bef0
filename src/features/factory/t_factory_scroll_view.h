#pragma once
#include "engine/ui/scroll_view.h"

// A scroll view. While it is at the start, its content counts as reaching at least half a view past the right edge.
class TFactoryScrollView final : public ScrollView {
public:
    Bounds ContentBounds() override;
};
