/*
 * Keeps one live object per entry under the grid and derives the rest from those children: their
 * number is the count, and the last one's position gives the scrollable extent. Scroll targets are
 * clamped to that extent.
 */
#include "ui/framework/lists/scroll_grid.h"
#include "engine/object/component_type.h"
#include "state/lockable_base.h"

COMPONENT(ScrollGrid, Component, (cellTemplate, emptyHint))

void ScrollGrid::Awake() {
    Component::Awake();
    view->verticalBar = bar;
}

void ScrollGrid::SetCellCount(size_t count) {
    if (count < Count()) view->DisableSpring(); // it would go on to where the list ended before
    while (Count() > count) DestroyNow(Cell(Count() - 1));
    // Going from 3 to 5 cells creates only "3" and "4"; the first three stay.
    for (size_t index = Count(); index < count; ++index)
        Instantiate(cellTemplate, grid->object)->name = std::to_string(index);
    grid->Reposition();
    // The order matters: the extent reads the last cell's new position, and ClampToEnds reads the
    // extent.
    UpdateExtent();
    UpdateEmptyHint();
    view->ScrollTo(ClampToEnds(view->ScrollOffset()));
}

void ScrollGrid::HideEmptyHintDuring(Ref<LockableBase> request) {
    awaitedRequest = request;
    request->Lock.Subscribe(this, [this](bool) { UpdateEmptyHint(); });
}

void ScrollGrid::UpdateEmptyHint() {
    const bool isOnItsWay = awaitedRequest && awaitedRequest->IsLocked();
    if (emptyHint) emptyHint->SetActive(Count() == 0 && !isOnItsWay);
}

void ScrollGrid::UpdateExtent() {
    Vec3 last = Count() == 0 ? Vec3() : Cell(Count() - 1)->position;
    // Rows go down in negative y: with cells 100 high, a last row at -200 gives 300.
    extent->size = {last.x + grid->cell.x, grid->cell.y - last.y, 0};
}

Vec3 ScrollGrid::ClampToEnds(Vec3 scrolled) {
    Vec3 beyond = extent->size - view->Panel()->size;
    if (view->movement == ScrollView::Movement::Vertical)
        return {0, std::clamp(scrolled.y, 0.f, std::max(beyond.y, 0.f)), 0};
    // Horizontal offsets run from -beyond to 0. A list smaller than the view can only be at 0.
    return {std::clamp(scrolled.x, -std::max(beyond.x, 0.f), 0.f), 0, 0};
}

void ScrollGrid::ScrollToStart() {
    view->StopScroll();
    view->ScrollTo({});
}

void ScrollGrid::ScrollToCell(size_t index, bool glides) {
    constexpr float GlideStrength = 8;
    Vec3 wanted = ClampToEnds(-(grid->object->position + Cell(index)->position));
    view->StopScroll();
    if (glides)
        PanelSpring::Begin(view->object, view->object->position + wanted - view->ScrollOffset(), GlideStrength);
    else
        view->ScrollTo(wanted);
}
