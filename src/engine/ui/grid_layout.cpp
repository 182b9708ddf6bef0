/*
 * Places child objects in rows and columns around a pivot. Reposition collects the children with
 * Cells, lets the derived class set their positions in Arrange, and then tells an enclosing
 * ScrollView and the handlers. GridLayout uses a fixed cell size, which also lets it limit the
 * part of the tree that is walked when a panel clips it. TableLayout measures the widgets of its
 * cells first.
 */
#include "engine/ui/grid_layout.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/scroll_view.h"
#include <algorithm>

COMPONENT(ChildLayout, UIPart, (skipsInactive, sortsByName, pivot))
COMPONENT(GridLayout, ChildLayout, (cell, lines, perLine))
COMPONENT(TableLayout, ChildLayout, (columns, padding, upwards))

std::vector<Ptr<SceneObject>> ChildLayout::Cells() const {
    std::vector<Ptr<SceneObject>> cells;
    for (auto& child : object->Children())
        if (child->ActiveSelf() || !skipsInactive) cells.push_back(child);
    // Names are compared as text, so "Item10" comes before "Item2". Equal names stay in tree
    // order.
    if (sortsByName) std::ranges::stable_sort(cells, {}, [](auto& o) -> const std::string& { return o->name; });
    return cells;
}

void ChildLayout::Reposition() {
    // Cleared first, so that a RepositionSoon from a handler takes effect in the next Update
    // instead of being lost.
    due_ = false;
    Arrange(Cells());
    if (auto list = object->GetInParents<ScrollView>()) list->InvalidateContentBounds();
    Call(onReposition);
}

void ChildLayout::Update() {
    if (due_) Reposition();
}

void GridLayout::Arrange(const std::vector<Ptr<SceneObject>>& cells) {
    // `line` is at most `count`, so that the pivot refers to the cells that exist: 3 cells with 5
    // per row are aligned as a row of 3.
    int count = int(cells.size()), line = perLine > 0 ? std::min(perLine, count) : count;
    // Without cells, `line` would be 0 and the division below would fail.
    if (!count) return;
    // These count the steps between cells, not the cells. 7 cells in rows of 3 give 2 across and 2
    // down. With cells of 100 x 100 and a pivot offset of 0.5, the first is at (-100, 100), and
    // the one with index 5 is at (100, 0).
    int last = (count - 1) / line, across = lines == Lines::Rows ? line - 1 : last,
        down = lines == Lines::Rows ? last : line - 1;
    Vec3 at = PivotOffset(pivot);
    Vec3 first{-at.x * float(across) * cell.x, (1 - at.y) * float(down) * cell.y, 0};
    for (int i = 0; i < count; ++i) {
        int x = lines == Lines::Rows ? i % line : i / line, y = lines == Lines::Rows ? i / line : i % line;
        auto& o = cells[size_t(i)];
        o->position = {first.x + float(x) * cell.x, first.y - float(y) * cell.y, o->position.z};
    }
}

void GridLayout::AddToWalk(UIWalk& walk, UIWalk::Spot& spot) const {
    ChildLayout::AddToWalk(walk, spot);
    gfx::Rect clip = walk.layers[spot.layer].options.clip;
    // Without a clipping region there is nothing to skip, and a rotated layout has no upright box
    // to compare with.
    if (clip.w >= gfx::Everywhere.w || !spot.place.IsUpright()) return;
    Vec2 a = spot.place.ToUnits({clip.x, clip.y + clip.h}), b = spot.place.ToUnits({clip.x + clip.w, clip.y});
    // A single row or column often has no cell size in the other direction.
    Vec3 reach = Vec3{cell.x ? cell.x : cell.y, cell.y ? cell.y : cell.x, 0} * 1.5f;
    // Widened by `reach` on each side: a view 300 units wide and cells of 100 give a width of 600.
    spot.sight = gfx::Rect{a.x - reach.x, a.y - reach.y, b.x - a.x + 2 * reach.x, b.y - a.y + 2 * reach.y};
}

void TableLayout::Arrange(const std::vector<Ptr<SceneObject>>& cells) {
    // Rounds up, so that an incomplete last row counts: 7 cells in 3 columns need 3 rows.
    size_t across = size_t(std::max(columns, 1)), down = (cells.size() + across - 1) / across;
    std::vector<Bounds> bounds;
    std::vector<float> widths(across), heights(down);
    for (size_t i = 0; i < cells.size(); ++i) {
        Bounds b = WidgetBounds(cells[i], !skipsInactive);
        // The bounds are in the cell's own coordinates, so its scale has to be applied before they
        // are compared with others.
        Vec3 scale = cells[i]->scale, size = Times(b.Size(), scale);
        bounds.push_back({Times(b.min, scale), Times(b.max, scale)});
        widths[i % across] = std::max(widths[i % across], size.x + 2 * padding.x);
        heights[i / across] = std::max(heights[i / across], size.y + 2 * padding.y);
    }
    float width = 0, height = 0;
    for (float w : widths) width += w;
    for (float h : heights) height += h;
    Vec3 at = PivotOffset(pivot);
    float left = -at.x * width, top = upwards ? -at.y * height : (1 - at.y) * height, x = left;
    for (size_t i = 0; i < cells.size(); ++i) {
        size_t row = i / across;
        if (i % across == 0) {
            x = left;
            // Added before the row is placed, so that `top` is the row's upper edge in both
            // directions. Downwards, it is moved after the row's last cell.
            if (upwards) top += heights[row];
        }
        auto& b = bounds[i];
        // Aligns the widgets' upper left corner, wherever the cell's own origin is. With x = 0, a
        // padding of 5 and widgets from -50 to 50, the cell is placed at 55.
        if (!b.Empty()) cells[i]->position = {x + padding.x - b.min.x, top - padding.y - b.max.y, cells[i]->position.z};
        x += widths[i % across];
        if (i % across == across - 1 && !upwards) top -= heights[row];
    }
}
