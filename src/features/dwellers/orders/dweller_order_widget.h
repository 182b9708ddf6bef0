#pragma once
#include "engine/ui/controls.h"
#include "features/dwellers/dweller_screen.h"
#include "features/dwellers/dweller_views.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"

// The errands of the dwellers: each takes goods along, and comes back with what he has found for them.
class DwellerOrderWidget final : public DwellerScreen {
public:
    static constexpr char Id[] = "Dweller Order Widget";

    // Each does nothing, and is false, while another one's answer is awaited.
    bool SendSupply(int32_t groupID, List<int32_t> stuffRefs);
    bool SendCollect(int32_t groupID);
    bool SkipTime(int32_t groupID);

    void OnClickReward(); // what each of the goods can bring

protected:
    void Refresh() override;

private:
    Child<ScrollGrid> dwellerGrid{"Child/List"};
};

// One of all the dwellers, and how far his errand is.
class DwellerOrderSlot final : public Component {
public:
    void Show(DwellerGrades::Grade grade);
    void OnClickDwellerInfo(); // wherever he is tapped
    void OnClickOrder();
    void OnClickSkipTime();
    void Update() override; // follows the clock

private:
    void ShowOrder();

    Child<DwellerView> view{"Card"};
    Child<StateMarks> state{"State"};
    Child<TextLabel> hint{"Hint"}, orderLabel{"Order/Label"}, time{"Timer/Label"};
    Child<SceneObject> order{"Order"}, timer{"Timer"};
    Child<PriceView> skip{"Skip"};
    DwellerGrades::Grade grade;
    bool isOut = false; // as it is shown
};
