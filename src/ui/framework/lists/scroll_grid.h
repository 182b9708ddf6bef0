#pragma once
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/scroll_view.h"

class LockableBase;

// A list with a cell for each entry, as in the piece ScrollGrid: for up to some dozens, beyond which RecyclingGrid serves.
//   list->Fill(orders, [](Ptr<SceneObject> cell, auto& order) { cell->Get<OrderRow>()->Show(order); });
class ScrollGrid final : public Component {
public:
    Ref<Template> cellTemplate;
    Ptr<SceneObject> emptyHint; // seen while there is no cell

    // Keeps the cells that there are, and stays where it is scrolled to as far as it can. Cells are named by their index.
    void Resize(size_t count);
    template<class Entries, class Show> void Fill(const Entries& entries, Show show) {
        Resize(size_t(std::ranges::distance(entries)));
        for (size_t index = 0; auto&& entry : entries) show(Cell(index++), entry);
    }
    size_t Count() const { return grid->object->Children().size(); }
    Ptr<SceneObject> Cell(size_t index) const { return grid->object->Children().at(index); }

    void WaitFor(Ref<LockableBase> request); // from now on an empty list doesn't say so while this is under way

    void ScrollToStart();
    void ScrollToCell(size_t index, bool glides = false); // to the middle of the view, as far as the list's ends allow

    void Awake() override;

private:
    void ShowHint();
    void MeasureCells();
    Vec3 WithinEnds(Vec3 scrolled);

    Child<ScrollView> view{"View"};
    Child<GridLayout> grid{"View/Grid"};
    Child<Element> extent{"View/Extent"}; // the room of all cells, whatever they draw
    Child<ScrollBar> bar{"Bar", optional};
    Ref<LockableBase> awaited; // none: its entries are always at hand
};
