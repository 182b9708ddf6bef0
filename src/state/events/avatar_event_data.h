#pragma once
#include "engine/object/disposable.h"
#include "state/events/event_data.h"

class LimitedItemEventData;
class SpecialItemEventData;

// The events that hadn't ended at the player's last login. Some may not have started yet. Those that have ended since
// then stay listed until the next login.
//   if (auto ladder = AvatarEventData::FindEvent<GoalAchieveEventData>(change->GoalAchieveEventRef)) ...
//   AvatarEventData::UpdateData(); // after changing any of their records
// The static functions work on the local player's events. Before the login there are none.
class AvatarEventData final : public Obj {
public:
    template<class T> using Condition = Fn<bool(const T&)>;

    std::vector<Ref<EventData>> EventList; // grouped by kind; screens sort them by Category and Sort
    std::vector<Ref<LimitedItemEventData>> LimitedItemEventList;
    DateTime EventResetTime;         // when the timer next updates the events
    Ref<Disposable> EventResetTimer; // null until it is set

    // All of these but the count may be null.
    Ref<Orvo::AvatarLevelChanceShop> AvatarLevelChanceShop;
    List<Ref<Orvo::AvatarChanceShop>> AvatarChanceShopList;
    int32_t ChanceShopBuyCount = 0;
    List<Ref<Orvo::AvatarFlashItemEvent>> AvatarFlashItemEventList;

    // Replaces the listed events with those in the bag. The UI then chooses one to show in a pop-up.
    void SetMyEventData(const Orvo::AvatarBag& bag);
    void AddIf(Ref<EventData> item); // does nothing if `item` is null

    static void UpdateData();

    // Returns the first event of the class, or null if there is none.
    template<class T> static Ref<T> FindEvent(Condition<T> condition = nullptr) {
        for (auto& listed : PlayersEvents())
            if (auto event = As<T>(listed); event && (!condition || condition(*event))) return event;
        return nullptr;
    }
    template<class T> static Ref<T> FindEvent(int32_t eventId) { return FindEvent<T>(HasId<T>(eventId)); }

    // Returns the first active event of the class, or null if there is none.
    template<class T> static Ref<T> FindActiveEvent(Condition<T> condition = nullptr) {
        auto all = FindActiveEvents<T>(condition);
        return all.empty() ? nullptr : all.front();
    }
    template<class T> static Ref<T> FindActiveEvent(int32_t eventId) { return FindActiveEvent<T>(HasId<T>(eventId)); }
    template<class T> static std::vector<Ref<T>> FindActiveEvents(Condition<T> condition = nullptr) {
        std::vector<Ref<T>> found;
        for (auto& listed : PlayersEvents())
            if (auto event = As<T>(listed); event && event->IsActive() && (!condition || condition(*event)))
                found.push_back(event);
        return found;
    }

    static bool IsAnyNew();                              // an active event on the events screen is marked as new
    static Ref<SpecialItemEventData> GetSpecialAdItem(); // the offer on the advert page; null: there is none
    static bool IsExistSpecialItemAdPaper() { return bool(GetSpecialAdItem()); }
    static bool IsPaidUser() { return false; }

private:
    static std::vector<Ref<EventData>> PlayersEvents();
    template<class T> static Condition<T> HasId(int32_t eventId) {
        return [eventId](const T& event) { return event.EventID == eventId; };
    }
};
