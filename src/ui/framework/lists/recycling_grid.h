#pragma once
#include "ui/framework/lists/ui_reuse_grid.h"

// As ScrollGrid, for any number of entries: only a screenful of cells exists. `show` is kept, and runs whenever an entry
// comes into view, so it captures values and [SELF] only.
//   list->Fill(designs, [SELF](Ptr<SceneObject> cell, Design design) { ShowDesign(cell, design); });
class RecyclingGrid final : public Component {
public:
    Ref<Template> cellTemplate;
    Ptr<SceneObject> emptyHint; // seen while there is no entry

    // Stays where it is scrolled to as far as it can. Cells are named by their entry's index.
    template<class Entries, class Show> void Fill(const Entries& entries, Show show) {
        grid->ClearItem();
        for (auto& entry : entries) grid->AddItem(New<Entry>([=](Ptr<SceneObject> cell) { show(cell, entry); }));
        ShowEntries();
    }
    void Refresh() { grid->UpdateAll(); } // shows anew what is in view
    void ScrollToStart() { grid->ResetPosition(); }
    void ScrollToCell(size_t index) { grid->SetPosition(int(index)); } // whose line becomes the first in view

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
