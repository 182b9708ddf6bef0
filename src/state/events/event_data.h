#pragma once
#include "protocol/names.h"
#include <any>
#include <vector>

// The names are part of keys in the player's preferences.
NAMED_ENUM(PayEventType, None = -1, AttendanceEvent, Attendance, PaymentFirstEvent = 3, LuxuryItemEvent,
    SpecialItemEvent, MoneyAchieveEvent, CafeEvent, GoalItemEvent, AttendanceComebackEvent, GoalAchieveEvent,
    AttendanceStarter = 12, PeriodItemEvent = 14, ChineseEvent = 10000)

// An entry of the player's list of events. Each kind holds the event's definition (Data) and the player's progress in
// it (AvatarData, null until there is any), and is made by its Get, which gives null for an absent or ended event.
// Whether an event runs is told by the server's clock; whether the player has seen it today, by the device's.
class EventData : public Obj {
public:
    explicit EventData(PayEventType eventType) : EventType(eventType) {}

    PayEventType EventType;
    int32_t EventID = 0; // within its kind
    std::string ImageUrl;
    int16_t Category = 0; // the list's tab
    int16_t Sort = 0;     // the place within it
    std::string Title;    // empty: the list has one for the kind
    DateTime ExpireAt;

    bool IsNew() const { return isNew; } // it wears a mark
    virtual void UpdateData() {}         // works out IsNew and ExpireAt: after a change of the records, or of time
    virtual bool CanBuyNow() const { return true; }
    virtual bool IsActive() const { return true; } // it is listed
    virtual bool IsComplete() const { return false; }
    virtual bool IsDailyNew() const; // the player has not looked at it today
    virtual void RemoveDailyNew();   // the player looks at it

protected:
    // What this device has stored of the player's last look; the first of all times when there was none.
    DateTime ConfirmedAt(const std::string& variant = "") const;
    void Confirm(DateTime time, const std::string& variant = ""); // and updates the mark

    // For the kinds whose definitions name these fields alike.
    template<class Definition> void ListAs(int32_t eventID, const Definition& data) {
        EventID = eventID;
        ImageUrl = data.ImageUrl;
        Category = data.EventCategory;
        Sort = data.EventSort;
        if constexpr (requires { data.Title; }) Title = data.Title;
    }

    bool isNew = false;

private:
    std::string ConfirmationId(const std::string& variant) const;
};

// A picture with a link. It never wears a mark.
class BannerEventData final : public EventData {
public:
    // Null also for a link to the messenger's bot, when the bot has no address.
    static Ref<BannerEventData> Get(Ref<Orvo::BannerEvent> data);
    BannerEventData() : EventData(PayEventType::CafeEvent) {}
    void UpdateData() override;

    Ref<Orvo::BannerEvent> Data;
};

// An event of one region. What its type and values mean is up to whoever lists it.
class ChineseEventData final : public EventData {
public:
    ChineseEventData(int32_t eventID, std::string imageUrl, int16_t category, int16_t sort, int32_t type,
        std::vector<std::any> objs);

    int32_t type;
    std::vector<std::any> objs;
};
