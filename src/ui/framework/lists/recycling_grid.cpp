/*
 * Creates cells from the template for the reuse grid and stores a show function with each entry,
 * which UpdateData runs on whichever recycled cell the entry lands in.
 */
#include "ui/framework/lists/recycling_grid.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"

COMPONENT(RecyclingGrid, Component, (cellTemplate, emptyHint))

void RecyclingGrid::Awake() {
    Component::Awake();
    grid->InitData([SELF] {
        auto cell = Instantiate(cellTemplate, grid->object);
        cell->Add<Cell>();
        return cell;
    });
    grid->m_ReuseScrollView->verticalBar = bar;
}

void RecyclingGrid::ShowEntries() {
    // Set on each Fill, as the number of entries may have changed.
    if (emptyHint) emptyHint->SetActive(grid->Items().empty());
    grid->UpdateAll();
}

void RecyclingGrid::Cell::UpdateData(Ref<IReuseCellData> cellData) {
    object->name = std::to_string(cellData->Index);
    As<Entry>(cellData)->show(object);
}
