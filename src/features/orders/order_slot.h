// An order's entry in the quest panel, and the steps of an order. Both are the same for all kinds.
#pragma once
#include "engine/ui/element.h"
#include "state/orders/order_data.h"

NAMED_ENUM(QuestSlotAlarmType, None, New, Action, Complete, Expire, TimeAlarm)

// The face of who asks for the goods, and at most one badge: the piece OrderSlot.
class OrderSlot : public Component {
public:
    // The key of the warning while 3 hours, 1 hour or 10 minutes are just left; else empty.
    static std::string TimeAlarmOf(TimeSpan left);

    void UpdateView();      // from the quest manager's order, which must be there
    void Update() override; // follows the clock and the stores

protected:
    virtual Ref<OrderData> FindOrder() const = 0; // with its isAction renewed; null: there is none

private:
    static QuestSlotAlarmType AlarmTypeOf(const OrderData& order);

    Child<TextureView> icon{"Icon"};
    Child<SceneObject> newBadge{"New"}, actionBadge{"Action"}, completeBadge{"Complete"}, expiredBadge{"Expired"};
    Child<SceneObject> timeBadge{"Time"};
    Child<TextLabel> timeLabel{"Time/Label"};
    QuestSlotAlarmType alarmType = QuestSlotAlarmType::None;
    bool shownLocked = false;
};

// Where the steps of one kind of order lead.
struct OrderWays {
    Action<> meetNpc; // who offers it
    Action<> supply, collectReward;
    Action<> extend, giveUp; // when its time has run out
};

// Goes one of these ways, or back to normal play when nothing is left to do. A locked order takes no step.
void TakeOrderStep(const OrderData& order, const OrderWays& ways);
