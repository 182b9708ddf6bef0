#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// The player's achievements, with one slot for each group of steps. Scrolls to the first reward that can be collected.
class AchieveWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Achieve Widget";
    void SetupView(Ref<Orvo::Achievement> changed); // null: any achievement may have changed

protected:
    void OnUpdateView() override { SetupView(nullptr); }
    void OnBeginShrink() override;

private:
    Child<ScrollGrid> slots{"Child/Slots"};
    Child<TextLabel> result{"Child/Result/Text"};
};
