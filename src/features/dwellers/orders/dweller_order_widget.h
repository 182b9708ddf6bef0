#pragma once
#include "engine/ui/controls.h"
#include "features/dwellers/dweller_screen.h"
#include "features/dwellers/dweller_views.h"
#include "ui/framework/effects/state_marks.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"

// The dwellers' errands. Each dweller takes goods along and brings back other items in exchange.
class DwellerOrderWidget final : public DwellerScreen {
public:
    static constexpr char Id[] = "Dweller Order Widget";

    // These three functions do nothing and return false while another request is pending.
    bool SendSupply(int32_t groupID, List<int32_t> stuffRefs); // sends the dweller out; one at work stops working first
    bool SendCollect(int32_t groupID);
    bool SkipTime(int32_t groupID);

    void OnClickReward(); // shows the possible rewards for each kind of goods

protected:
    void Refresh() override;

private:
    Child<ScrollGrid> dwellerGrid{"Child/List"};
};

// Any dweller, whether or not they live in the town, with the state of their errand.
class DwellerOrderSlot final : public Component {
public:
    void Show(DwellerGrades::Grade grade);
    void OnClickDwellerInfo(); // called when the player taps anywhere on the dweller
    void OnClickOrder();
    void OnClickSkipTime();
    void Update() override; // updates the time left

private:
    void ShowOrder();

    Child<DwellerView> view{"Card"};
    Child<StateMarks> state{"State"};
    Child<TextLabel> hint{"Hint"}, orderLabel{"Order/Label"}, time{"Timer/Label"};
    Child<SceneObject> order{"Order"}, timer{"Timer"};
    Child<PriceView> skip{"Skip"};
    DwellerGrades::Grade grade;
    bool isOut = false; // the slot shows that the dweller is away on an errand
};
