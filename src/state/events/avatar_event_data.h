#pragma once
#include "engine/object/disposable.h"
#include "state/events/event_data.h"

class LimitedItemEventData;
class SpecialItemEventData;

// The events that ran at the player's last login. Those that have ended since stay listed until the next one.
//   if (auto ladder = AvatarEventData::FindEvent<GoalAchieveEventData>(change->GoalAchieveEventRef)) ...
//   AvatarEventData::UpdateData(); // after changing any of their records
// The static operations work on the player's own events; before the login there are none.
class AvatarEventData final : public Obj {
public:
    template<class T> using Condition = Fn<bool(const T&)>;

    std::vector<Ref<EventData>> EventList; // kind by kind; screens sort them by Category and Sort
    std::vector<Ref<LimitedItemEventData>> LimitedItemEventList;
    DateTime EventResetTime;         // when the jobs' timer next updates them
    Ref<Disposable> EventResetTimer; // null until it is set

    // As the server sent them; all may be absent.
    Ref<Orvo::AvatarLevelChanceShop> AvatarLevelChanceShop;
    List<Ref<Orvo::AvatarChanceShop>> AvatarChanceShopList;
    int32_t ChanceShopBuyCount = 0;
    List<Ref<Orvo::AvatarFlashItemEvent>> AvatarFlashItemEventList;

    // Lists the bag's events in place of the old ones, and lets the UI choose one to greet the player with.
    void SetMyEventData(const Orvo::AvatarBag& bag);
    void AddIf(Ref<EventData> item); // unless it is null

    static void UpdateData();

    // The first of that class; null when there is none.
    template<class T> static Ref<T> FindEvent(Condition<T> condition = nullptr) {
        for (auto& listed : PlayersEvents())
            if (auto event = As<T>(listed); event && (!condition || condition(*event))) return event;
        return nullptr;
    }
    template<class T> static Ref<T> FindEvent(int32_t eventId) { return FindEvent<T>(HasId<T>(eventId)); }

    // The first active one of that class; null when there is none.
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

    static bool IsAnyNew();                              // of those on the events screen
    static Ref<SpecialItemEventData> GetSpecialAdItem(); // the offer on the page of adverts; null: there is none
    static bool IsExistSpecialItemAdPaper() { return bool(GetSpecialAdItem()); }
    static bool IsPaidUser() { return false; }

private:
    static std::vector<Ref<EventData>> PlayersEvents();
    template<class T> static Condition<T> HasId(int32_t eventId) {
        return [eventId](const T& event) { return event.EventID == eventId; };
    }
};
