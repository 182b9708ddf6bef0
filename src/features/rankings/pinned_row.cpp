/*
 * Checks after each update whether the player's row is fully inside the list, and if it isn't,
 * shows the copy at the edge where the row left.
 */
#include "features/rankings/pinned_row.h"
#include "engine/object/component_type.h"

COMPONENT(PinnedRow, Component)

void PinnedRow::SetOwnRow(int index) { own = index; }

void PinnedRow::ScrollToOwnRow() {
    constexpr int before = 2;
    grid->SetPosition(std::max(own - before, 0));
}

void PinnedRow::AfterUpdate() {
    float height = float(grid->m_cellHeight), view = scrollView->Panel()->size.y;
    float top = float(own) * height - scrollView->ScrollOffset().y; // from the list's upper edge to the player's row
    bool isAbove = top<0, isBelow = top + height> view;
    copy->SetActive(own >= 0 && (isAbove || isBelow));
    // With a view of 500 and rows of 100 this is 200, which puts the copy flush with the edge.
    float edge = (view - height) / 2;
    copy->position.y = scrollView->object->Parent()->position.y + (isAbove ? edge : -edge);
}
