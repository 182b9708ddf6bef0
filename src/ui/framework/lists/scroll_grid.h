#pragma once
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/scroll_view.h"

class LockableBase;

// A list with a cell for each entry. Templates contain it as +ScrollGrid or +ScrollRow. Beyond a few dozen entries, use
// RecyclingGrid.
//   list->Fill(orders, [](Ptr<SceneObject> cell, auto& order) { cell->Get<OrderRow>()->Show(order); });
class ScrollGrid final : public Component {
public:
    Ref<Template> cellTemplate;
    Ptr<SceneObject> emptyHint; // shown while there are no cells

    // Reuses the existing cells and keeps the scroll position as far as possible. Cells are named after their index.
    void SetCellCount(size_t count);
    template<class Entries, class Show> void Fill(const Entries& entries, Show show) {
        SetCellCount(size_t(std::ranges::distance(entries)));
        for (size_t index = 0; auto&& entry : entries) show(Cell(index++), entry);
    }
    size_t Count() const { return grid->object->Children().size(); }
    Ptr<SceneObject> Cell(size_t index) const { return grid->object->Children().at(index); }

    void HideEmptyHintDuring(Ref<LockableBase> request); // hides `emptyHint` while `request` is pending

    void ScrollToStart();
    // Moves the cell to the middle of the view, as far as the list's ends allow.
    void ScrollToCell(size_t index, bool glides = false);

    void Awake() override;

private:
    void UpdateEmptyHint();
    void UpdateExtent();
    Vec3 ClampToEnds(Vec3 scrolled);

    Child<ScrollView> view{"View"};
    Child<GridLayout> grid{"View/Grid"};
    Child<Element> extent{"View/Extent"}; // as large as all cells together, even if their content is smaller or larger
    Child<ScrollBar> bar{"Bar", optional};
    Ref<LockableBase> awaitedRequest; // the request that loads the entries; null: none
};
