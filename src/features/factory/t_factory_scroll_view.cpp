/*
 * Widens short content near the start: a view 800 wide at x = -400 gets content up to at least
 * 800.
 */
#include "features/factory/t_factory_scroll_view.h"
#include "engine/object/component_type.h"

COMPONENT(TFactoryScrollView, ScrollView)

Bounds TFactoryScrollView::ContentBounds() {
    Bounds content = ScrollView::ContentBounds();
    gfx::Rect view = Panel()->Region();
    if (view.x + view.w / 2 <= 0) content.max.x = std::max(content.max.x, view.w);
    return content;
}
