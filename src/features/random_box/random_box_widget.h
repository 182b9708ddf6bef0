#pragma once
#include "features/random_box/random_box_slots.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

// Mystery boxes: the player pulls them up into his places, where they open with time. One request is under way at a time.
class RandomBoxWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RandomBox Widget";
    bool isSlotDragging = false;

    void ResetLayout();
    int FindEmptyOpenSlot() const; // the lowest number of an empty place; 0: all are taken
    bool TryLock(); // for `requests`. False: one is under way, a box is in hand, or the screen is opening or closing
    void Await(Ref<NetMessageContext> request); // shows what it has changed

    // For the box that is being dragged.
    void OnDragStartSlot() { isSlotDragging = true; }
    void OnDragReleaseSlot() { isSlotDragging = false; }
    void ShowPossibleSlot(int64_t ticketRef);
    void HidePossibleSlot();
    void SetNewRandomBox(int64_t ticketRef);

protected:
    void OnUpdateView() override { ResetLayout(); }
    void OnBeginShrink() override;

private:
    Ptr<RandomBoxOpenSlot> EmptyPlace() const;    // null: there is none
    Ptr<RandomBoxOpenSlot> PlaceToDropOn() const; // null also while a request is under way

    Child<ScrollGrid> places{"Child/Places"}, boxes{"Child/Boxes"};
};
