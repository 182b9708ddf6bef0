#pragma once
#include "ui/framework/lists/ui_reuse_grid.h"

// Like ScrollGrid, but for any number of entries: it only creates enough cells to fill the view. `show` is stored, and
// called whenever an entry comes into view, so it may only capture values and [SELF].
//   list->Fill(designs, [SELF](Ptr<SceneObject> cell, Design design) { ShowDesign(cell, design); });
class RecyclingGrid final : public Component {
public:
    Ref<Template> cellTemplate;
    Ptr<SceneObject> emptyHint; // shown while there are no entries

    // Replaces the entries. Keeps the scroll position if possible. Cells are named after the index of their entry.
    template<class Entries, class Show> void Fill(const Entries& entries, Show show) {
        grid->ClearItem();
        for (auto& entry : entries) grid->AddItem(New<Entry>([=](Ptr<SceneObject> cell) { show(cell, entry); }));
        ShowEntries();
    }
    void Refresh() { grid->UpdateAll(); } // updates the visible cells
    void ScrollToStart() { grid->ResetPosition(); }
    void ScrollToCell(size_t index) { grid->SetPosition(int(index)); } // scrolls to the cell's line

    void Awake() override;

private:
    struct Entry final : IReuseCellData {
        explicit Entry(Action<Ptr<SceneObject>> action) : show(std::move(action)) {}
        Action<Ptr<SceneObject>> show;
    };
    class Cell final : public UIReuseScrollViewCell {
        void UpdateData(Ref<IReuseCellData> cellData) override;
    };
    void ShowEntries();

    Child<UIReuseGrid> grid{"View/Grid"};
    Child<ScrollBar> bar{"Bar"};
};
