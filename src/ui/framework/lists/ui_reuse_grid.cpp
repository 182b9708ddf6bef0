/*
 * Shows a long list with just enough cells to cover the view, moving them to other lines as it
 * scrolls. InitData creates the cells; until then updates do nothing, though items can already be
 * added. Update watches the offset and view size and calls Validate, which places cells and binds
 * them to items. Changes to the list go through UpdateAll, which first recomputes the scroll
 * bounds and then rebinds all cells in view. Gliding is a tween that calls ScrollToLine at each
 * step.
 */
#include "ui/framework/lists/ui_reuse_grid.h"
#include "engine/app/log.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "ui/framework/script/script_component.h"
#include "ui/framework/script/script_util.h"
#include "world/objects/go_helper.h"
#include <algorithm>
#include <cmath>
#include <stdexcept>

COMPONENT(UIReuseScrollViewCell, Component)
COMPONENT(UIReuseGrid, Component,
    (m_ReuseScrollView, m_ScrollViewTemplate, m_cellWidth, m_cellHeight, m_Column, m_InitCreateData, cellPivot))

void UIReuseGrid::Awake() {
    if (FindScrollView() && m_cellWidth && m_InitCreateData) InitData();
    if (!items.empty()) UpdateAll(); // the grid was filled while inactive, for example on a hidden tab
}

bool UIReuseGrid::FindScrollView() {
    if (!m_ReuseScrollView) m_ReuseScrollView = object->GetInParents<UIReuseScrollView>();
    if (m_ReuseScrollView && m_ReuseScrollView->movement <= UIReuseScrollView::Movement::Vertical) return true;
    Log::Error(m_ReuseScrollView ? "Check... m_ReuseScrollView.movement" : "m_ReuseScrollView == null");
    return false;
}

float UIReuseGrid::ViewExtent() const {
    Vec3 view = m_ReuseScrollView->Panel()->size;
    return Vertical() ? view.y : view.x;
}

float UIReuseGrid::ScrollOffset() const {
    Vec3 s = m_ReuseScrollView->ScrollOffset();
    // Horizontal offsets are negative, so they are negated. Pulling the list past its start counts
    // as 0, which keeps line numbers from going negative.
    return std::max(0.f, Vertical() ? s.y : -s.x);
}

std::string UIReuseGrid::SlotName(int slot) const {
    if (m_Column == 1) return std::to_string(slot);
    // Column first, then line: with 3 columns, slot 4 is "1x1".
    return std::to_string(slot % m_Column) + "x" + std::to_string(slot / m_Column);
}

void UIReuseGrid::InitData(Func newCell) {
    if (IsInit() || !FindScrollView()) return;
    createCell = std::move(newCell);
    CreateMissingCells();
}

// Creates as many cells as can be visible at once.
void UIReuseGrid::CreateMissingCells() {
    filledExtent = ViewExtent();
    // The extra line covers a view that cuts through a line at both ends: 250 units with lines of
    // 100 need 3 + 1 = 4. The number never shrinks here, so a smaller window keeps its cells.
    const int lines = std::max(maxViewCellLines, int(std::ceil(filledExtent / LineExtent())) + 1);
    // Starts after the existing cells, so a resize only adds the missing ones.
    for (int slot = int(viewCells.size()); slot < m_Column * lines; ++slot) {
        auto cell = createCell ? createCell() : Instantiate(m_ScrollViewTemplate, object);
        if (cell->Parent() != object) cell->SetParent(object);
        if (cell->layer != object->layer) GOHelper::SetLayerRecursively(cell, object->layer);
        cell->scale = {1, 1, 1};
        // Stays hidden until Validate finds an item for it.
        cell->SetActive(false);
        cell->name += ": " + SlotName(slot);
        viewCells.push_back(cell->Get<UIReuseScrollViewCell>());
    }
    maxViewCellLines = lines; // set last, when there are cells for all these lines
}

void UIReuseGrid::InsertItem(int at, Ref<IReuseCellData> data, bool update) {
    // A position equal to the size is valid and appends.
    if (at < 0 || at > int(items.size())) throw std::out_of_range("the list has no position " + std::to_string(at));
    items.insert(items.begin() + at, data);
    if (auto script = Get<ScriptComponent>()) script->Call("AddItemChinese", {data, Ptr(this)});
    if (update) UpdateAll();
}

void UIReuseGrid::RemoveItem(Ref<IReuseCellData> data, bool update) {
    if (!data) return;
    if (auto it = std::find(items.begin(), items.end(), data); it != items.end()) items.erase(it);
    if (update) UpdateAll();
}

void UIReuseGrid::ClearItem(bool update) {
    items.clear();
    if (update) UpdateAll();
}

void UIReuseGrid::RemoveAll() {
    if (!IsInit()) return;
    items.clear();
    maxViewCellLines = 0;
    for (auto& cell : std::exchange(viewCells, {})) DestroyNow(cell->object);
}

void UIReuseGrid::UpdateAll() {
    if (!IsInit()) return;
    // Comes first because restricting the view to the new bounds can change the offset that
    // Validate reads.
    UpdateBounds();
    Validate(false, true);
}

void UIReuseGrid::UpdateBounds() {
    Vec3 p = object->position;
    float length = float(Lines()) * LineExtent();
    // The far end of the list from its start p. Vertical lists grow towards negative y: 10 lines
    // of 100 from y = 0 end at -1000. Across the scroll direction, the negated coordinate makes
    // the bounds symmetric around 0.
    Vec3 corner = Vertical() ? Vec3{-p.x, p.y - length, p.z} : Vec3{p.x + length, -p.y, p.z};
    auto& b = m_ReuseScrollView->bounds = {};
    b.Include(corner - Vec3{0.5f, 0.5f, 0});
    b.Include(corner + Vec3{0.5f, 0.5f, 0});
    b.Include(p);
    m_ReuseScrollView->RestrictWithinBounds(true);
}

void UIReuseGrid::Update() {
    if (!IsInit()) return;
    if (ViewExtent() != filledExtent) { // the window has been resized
        CreateMissingCells();
        // More lines change which cell belongs to which line, so everything must be bound again.
        UpdateAll();
    }
    float now = ScrollOffset();
    if (now == lastPos) return;
    // A horizontal list with fewer items than cells is left alone while scrolling, unless
    // disableDragIfFits is set.
    bool all = Vertical() || m_ReuseScrollView->disableDragIfFits || int(items.size()) >= m_Column * maxViewCellLines;
    // After a jump of more than one line all cells are bound again; for smaller steps, only those
    // whose index changed.
    if (all) Validate(true, std::abs(lastPos - now) > LineExtent());
    lastPos = now;
}

// Moves the cells to the lines that are in view. Line L of the list always uses the cells of line L mod
// maxViewCellLines, so a cell keeps its item while it stays in view.
void UIReuseGrid::Validate(bool scroll, bool refreshAll) {
    if (!IsInit()) return;
    float offset = ScrollOffset();
    if (!scroll && refreshAll) {
        m_ReuseScrollView->StopScroll();
        // A list with fewer full lines than there are cell lines is laid out from its first line,
        // whatever the offset.
        if (int(items.size()) / m_Column < maxViewCellLines) offset = 0;
    }
    Vec3 pivot = PivotOffset(cellPivot);
    float ox = float(m_cellWidth) * pivot.x, oy = float(m_cellHeight) * (pivot.y - 1);
    int firstLine = int(offset / LineExtent()), count = int(items.size());
    for (int line = firstLine; line < firstLine + maxViewCellLines; ++line)
        for (int place = 0; place < m_Column; ++place) {
            int index = line * m_Column + place;
            auto& cell = *viewCells[line % maxViewCellLines * m_Column + place];
            cell.object->SetActive(index < count);
            // Places after the last item, such as the rest of an incomplete line, have no data to
            // bind.
            if (index >= count) continue;
            // Written on each pass, as inserting or removing items shifts the ones behind them.
            items[index]->Index = index;
            if (refreshAll || cell.CellDataIndex != index) {
                cell.CellDataIndex = index;
                Bind(cell, items[index]);
            }
            // Lines run down in a vertical list and to the right in a horizontal one, so the two
            // coordinates swap.
            int x = Vertical() ? place : line, y = Vertical() ? line : place;
            cell.object->position = {
                ox + float(x * m_cellWidth), oy - float(y * m_cellHeight), cell.object->position.z};
        }
}

void UIReuseGrid::Bind(UIReuseScrollViewCell& cell, Ref<IReuseCellData> data) {
    Guard("cell.UpdateData is error ", [&] { cell.UpdateData(data); });
    if (!itemTable.IsTable()) return;
    auto script = cell.Get<ScriptComponent>();
    Guard("UIReuseGrid.UpdateData is error ", [&] {
        // Only on a cell's first binding; afterwards the cell keeps its script component and just
        // gets new data.
        if (!script) (script = cell.object->Add<ScriptComponent>())->Initialize(ScriptUtil::CloneTable(itemTable));
        script->Call("UpdateData", {data, Ptr(this), Ptr(&cell)});
    });
}

void UIReuseGrid::UpdateItem(int index) {
    auto it = std::find_if(items.begin(), items.end(), [&](auto& item) { return item->Index == index; });
    if (it != items.end()) UpdateItem(index, *it);
}

void UIReuseGrid::UpdateItem(int index, Ref<IReuseCellData> data) {
    for (auto& cell : viewCells)
        if (cell->CellDataIndex == index) return Bind(*cell, data);
}

void UIReuseGrid::ResetPosition() {
    if (!IsInit()) return;
    Tween::Cancel(glideID);
    UpdateBounds(); // before the first update, the view doesn't know where the list begins
    m_ReuseScrollView->ResetPosition();
}

void UIReuseGrid::ScrollToLine(float line) {
    if (!IsInit()) return;
    float to = line * LineExtent();
    m_ReuseScrollView->ScrollTo(Vertical() ? Vec3{0, to, 0} : Vec3{-to, 0, 0});
    // Binds the cells at the new offset right away instead of waiting for the next Update.
    UpdateAll();
}

void UIReuseGrid::SetPosition(int index) {
    // Otherwise the next step of a running glide would scroll away again. ScrollToLine can't do
    // this itself, because the glide calls it.
    Tween::Cancel(glideID);
    ScrollToLine(float(index / m_Column));
}

void UIReuseGrid::MoveToPosition(int index) {
    // The last line that can be at the start of the view: with 20 lines of 100 and a view of 250,
    // that is 20 - 2 = 18. It is negative if the list is shorter than the view, hence the max
    // below.
    int last = Lines() - int(ViewExtent() / LineExtent());
    float to = float(std::clamp(index / m_Column, 0, std::max(last, 0)));
    Tween::Cancel(glideID);
    // Tweens the line number instead of the offset; fractions give positions between two lines.
    glideID = Tween::Value(m_ReuseScrollView->object, ScrollOffset() / LineExtent(), to, 0.4f, TweenType::easeInCubic,
        [SELF](float line) { ScrollToLine(line); });
}
