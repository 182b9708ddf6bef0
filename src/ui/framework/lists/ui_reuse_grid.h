#pragma once
#include "engine/object/template.h"
#include "engine/script/script_value.h"
#include "ui/framework/lists/ui_reuse_scroll_view.h"

// Base of the data items of a UIReuseGrid.
struct IReuseCellData : Obj {
    int Index = 0; // the item's position in the list, set by the grid when the item comes into view
};

// Base of the cells of a UIReuseGrid. A cell shows one data item at a time.
class UIReuseScrollViewCell : public Component {
public:
    int CellDataIndex = -1;
    virtual void UpdateData(Ref<IReuseCellData> cellData) = 0;
};

// A list of any length that has only enough cells to fill the view. Add the items, then update it once:
//   grid->ClearItem(); for (...) grid->AddItem(New<MailSlotData>(...)); grid->UpdateAll();
class UIReuseGrid : public Component {
public:
    Ptr<UIReuseScrollView> m_ReuseScrollView; // null: the nearest one on this object or its parents
    Ref<Template> m_ScrollViewTemplate;       // the template of a cell
    int m_cellWidth = 0, m_cellHeight = 0;
    int m_Column = 1; // cells in one line, across the direction of scrolling
    bool m_InitCreateData = true;
    Pivot cellPivot = Pivot::TopLeft;
    ScriptValue itemTable; // a script class: each cell gets a copy, whose UpdateData(data, grid, cell) fills it

    using Func = Fn<Ptr<SceneObject>()>;
    void InitData(Func newCell = nullptr); // creates the cells with `newCell`; null: from the template
    bool IsInit() const { return !viewCells.empty(); }
    const std::vector<Ref<IReuseCellData>>& Items() const { return items; }
    const std::vector<Ptr<UIReuseScrollViewCell>>& ViewCells() const { return viewCells; }
    Ref<IReuseCellData> GetItem(int index) const { return items.empty() ? nullptr : items.at(index); }
    // Calls `action` with each item or cell as a T, or with null if it isn't one:
    //   grid->ForEachItem<MailSlotData>([&](auto mail) { ... });
    template<class T, class F> void ForEachItem(F action) const {
        for (size_t i = 0; i < items.size(); ++i) action(As<T>(items[i]));
    }
    template<class T, class F> void ForEachViewCell(F action) const {
        for (size_t i = 0; i < viewCells.size(); ++i) action(As<T>(viewCells[i]));
    }

    void AddItem(Ref<IReuseCellData> data, bool update = false) {
        InsertItem(int(items.size()), std::move(data), update);
    }
    void InsertItem(int at, Ref<IReuseCellData> data, bool update = false);
    void RemoveItem(Ref<IReuseCellData> data, bool update = false);
    void ClearItem(bool update = false);
    void ChangeItem(std::vector<Ref<IReuseCellData>> list) { items = std::move(list); }
    void RemoveAll();
    void UpdateAll();
    void UpdateItem(int index);
    void UpdateItem(int index, Ref<IReuseCellData> data);

    void ResetPosition();
    void SetPosition(int index);                 // scrolls the item's line to the start of the view
    void MoveToPosition(int index);              // like SetPosition, but animated
    void Validate(bool scroll, bool refreshAll); // moves the cells to the lines that are in view
    void UpdateListHor(bool scroll, bool refreshAll) { Validate(scroll, refreshAll); }

    void Awake() override;
    void Update() override;

private:
    bool Vertical() const { return m_ReuseScrollView->movement == UIReuseScrollView::Movement::Vertical; }
    // The size of a line in the direction of scrolling.
    float LineExtent() const { return float(Vertical() ? m_cellHeight : m_cellWidth); }
    bool FindScrollView(); // returns false if there is no suitable scroll view
    float ViewExtent() const;
    void CreateMissingCells();
    std::string SlotName(int slot) const;
    float ScrollOffset() const;
    int Lines() const { return (int(items.size()) + m_Column - 1) / m_Column; }
    void ScrollToLine(float line); // stops at the end of the list
    void UpdateBounds();
    void Bind(UIReuseScrollViewCell& cell, Ref<IReuseCellData> data);

    std::vector<Ref<IReuseCellData>> items;
    std::vector<Ptr<UIReuseScrollViewCell>> viewCells;
    Func createCell;
    int maxViewCellLines = 0;
    float filledExtent = 0; // the size of the view when the cells were created
    float lastPos = -1;
    int glideID = 0; // the tween of MoveToPosition
};
