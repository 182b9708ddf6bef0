#pragma once
#include "features/random_box/random_box_slots.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class NetMessageContext;

// The screen for mystery boxes. The player drags them into empty places, where they open after some time. Only one
// request can be pending at a time.
class RandomBoxWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RandomBox Widget";
    bool isSlotDragging = false;

    void ResetLayout();
    int FindEmptyOpenSlot() const; // the lowest number of an empty place; 0: all are taken
    // Locks `requests`. Returns false if a request is pending, a box is being dragged, or the screen is closed or
    // closing.
    bool TryLock();
    void UpdateViewAfter(Ref<NetMessageContext> request);

    // These functions are called for the box that the player is dragging.
    void OnDragStartSlot() { isSlotDragging = true; }
    void OnDragReleaseSlot() { isSlotDragging = false; }
    void ShowPossibleSlot(int64_t ticketRef);
    void HidePossibleSlot();
    void SetNewRandomBox(int64_t ticketRef);

protected:
    void OnUpdateView() override { ResetLayout(); }
    void OnBeginShrink() override;

private:
    bool IsRequestPending() const;                 // even if it was sent before the screen was opened
    Ptr<RandomBoxOpenSlot> FirstEmptySlot() const; // null: there is none
    Ptr<RandomBoxOpenSlot> SlotForNextBox() const; // null: there is none, or a request is pending

    Child<ScrollGrid> places{"Child/Places"}, boxes{"Child/Boxes"};
};
