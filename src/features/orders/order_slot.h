// Shared by time orders and Willow's orders: the entry in the quest panel, and the steps of an order.
#pragma once
#include "engine/ui/element.h"
#include "state/orders/order_data.h"

NAMED_ENUM(QuestSlotAlarmType, None, New, Action, Complete, Expire, TimeAlarm)

// Shows the face of the NPC who asks for the goods, and at most one badge.
class OrderSlot : public Component {
public:
    // Returns the text key of a warning if `left` has just fallen below 3 hours, 1 hour or 10 minutes. Otherwise,
    // returns an empty string.
    static std::string TimeWarningKeyFor(TimeSpan left);

    void UpdateView();      // shows the quest manager's order, which must exist
    void Update() override; // updates the view when the time or the stored goods change

protected:
    virtual Ref<OrderData> UpdateOrder() const = 0; // updates the order's isAction and returns the order; null: none

private:
    static QuestSlotAlarmType AlarmTypeOf(const OrderData& order);

    Child<TextureView> icon{"Icon"};
    Child<SceneObject> newBadge{"New"}, actionBadge{"Action"}, completeBadge{"Complete"}, expiredBadge{"Expired"};
    Child<SceneObject> timeBadge{"Time"};
    Child<TextLabel> timeLabel{"Time/Label"};
    QuestSlotAlarmType alarmType = QuestSlotAlarmType::None;
    bool shownLocked = false;
};

// What happens at each step of one kind of order.
struct OrderStepActions {
    Action<> meetNpc; // lets the player talk to the NPC who offers the order
    Action<> supply, collectReward;
    Action<> extend, giveUp; // for an order whose time has run out
};

// Calls the function for the order's next step, or returns to normal play if nothing is left to do. Does nothing if the
// order is locked.
void RunNextOrderStep(const OrderData& order, const OrderStepActions& actions);
