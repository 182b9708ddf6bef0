#pragma once
#include "protocol/names.h"
#include <any>
#include <vector>

// The kinds of events. Their names are part of keys in the player's preferences.
NAMED_ENUM(PayEventType, None = -1, AttendanceEvent, Attendance, PaymentFirstEvent = 3, LuxuryItemEvent,
    SpecialItemEvent, MoneyAchieveEvent, CafeEvent, GoalItemEvent, AttendanceComebackEvent, GoalAchieveEvent,
    AttendanceStarter = 12, PeriodItemEvent = 14, ChineseEvent = 10000)

// An entry in the player's list of events. Most derived classes hold the event's definition (Data) and the player's
// progress (AvatarData; null: none yet). Their Get functions create the entry, or return null if there is no such event
// or it has ended. The server's clock decides whether an event is running, and the device's clock whether the player
// has seen it today.
class EventData : public Obj {
public:
    explicit EventData(PayEventType eventType) : EventType(eventType) {}

    PayEventType EventType;
    int32_t EventID = 0; // unique within its kind
    std::string ImageUrl;
    int16_t Category = 0; // the tab that lists the event
    int16_t Sort = 0;     // the position in that tab
    std::string Title;    // empty: the list shows the title of the event's kind
    DateTime ExpireAt;

    bool IsNew() const { return isNew; }
    // Updates IsNew and ExpireAt. Call this when the records have changed, or when time has passed.
    virtual void UpdateData() {}
    virtual bool CanBuyNow() const { return true; }
    virtual bool IsActive() const { return true; } // the UI shows the event
    virtual bool IsComplete() const { return false; }
    virtual bool IsDailyNew() const; // the player hasn't looked at the event today
    virtual void RemoveDailyNew();   // call this when the player looks at the event

protected:
    // Returns the value that this device saved when the player last looked at the event, or DateTime() if they never
    // did.
    DateTime LastSeenAt(const std::string& variant = "") const;
    void Confirm(DateTime time, const std::string& variant = ""); // saves `time` for LastSeenAt, and updates IsNew

    // Fills the fields above from the event's definition.
    template<class Definition> void FillFrom(int32_t eventID, const Definition& data) {
        EventID = eventID;
        ImageUrl = data.ImageUrl;
        Category = data.EventCategory;
        Sort = data.EventSort;
        if constexpr (requires { data.Title; }) Title = data.Title;
    }

    bool isNew = false;

private:
    std::string LastSeenKey(const std::string& variant) const;
};

// An image with a link. It is never marked as new.
class BannerEventData final : public EventData {
public:
    // Returns null if there is no such event, if it has ended, or if it links to the messenger's bot and the bot has no
    // address.
    static Ref<BannerEventData> Get(Ref<Orvo::BannerEvent> data);
    BannerEventData() : EventData(PayEventType::CafeEvent) {}
    void UpdateData() override;

    Ref<Orvo::BannerEvent> Data;
};

// An event for one region. The meaning of `type` and `objs` depends on the code that lists it.
class ChineseEventData final : public EventData {
public:
    ChineseEventData(int32_t eventID, std::string imageUrl, int16_t category, int16_t sort, int32_t type,
        std::vector<std::any> objs);

    int32_t type;
    std::vector<std::any> objs;
};
