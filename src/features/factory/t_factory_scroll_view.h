#pragma once
#include "engine/ui/scroll_view.h"

// A scroll view. While it is at the start, its content is treated as being at least as wide as the view.
class TFactoryScrollView final : public ScrollView {
public:
    Bounds ContentBounds() override;
};
