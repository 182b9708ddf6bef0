#pragma once
#include "engine/ui/scroll_view.h"

// A scroll view whose content counts as extending to the right by at least the width of the view.
class TFactoryScrollView final : public ScrollView {
public:
    Bounds ContentBounds() override;
};
