#pragma once
#include "features/events/event_page.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"

class AttendanceBasicData;

// The monthly calendar, with a reward for each day that the player plays. A few missed days can be bought with
// crystals.
class AttendanceBasicView final : public EventPage {
public:
    AttendanceBasicView() : EventPage({PayEventType::Attendance}) {}
    void UpdateView(Ref<EventData> event) override;
    void OnClickSupply(); // buys a missed day

private:
    void ShowDays();
    void UpdateMissedDaysOffer();
    int CostOfMissedDay() const; // crystals

    Child<TTimer> refreshTimer{"Desc/Refresh"};
    Child<TextLabel> count{"Desc/Count"}, missed{"Supply/Missed"}, suppliesLeft{"Supply/Left"};
    Child<SceneObject> supplyView{"Supply"};
    Child<PriceView> supplyPrice{"Supply/Button"};
    Child<TButtonEnabler> supplyEnabler{"Supply/Button"};
    Child<ScrollGrid> slots{"Slots"};
    Ref<AttendanceBasicData> eventData;
};
