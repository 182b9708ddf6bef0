#pragma once
#include "engine/object/date_time.h"
#include "platform/eventlog/event_keys.h"
#include "platform/eventlog/event_sources.h"
#include <concepts>
#include <optional>
#include <vector>

enum class EventValueType { Int, Long, Float, String };

// A number or a string, ready for JSON. An enum value becomes its name.
struct EventValue {
    template<std::integral N>
    EventValue(N n) : type(sizeof n > 4 ? EventValueType::Long : EventValueType::Int), text(std::to_string(n)) {}
    template<NamedEnum E> EventValue(E e) : EventValue(Name(e)) {}
    EventValue(float n);
    EventValue(DateTime time); // uses the time format of the player's country
    EventValue(const std::string& s);
    EventValue(const char* s) : EventValue(std::string(s)) {}

    EventValueType type;
    std::string text; // escaped, without quotes
};

struct EventPair {
    EventKeys key;
    EventValue value;
};
using EventPairs = std::vector<EventPair>; // can contain a key twice

// One record of the analytics log: pairs, and sets of pairs for details such as items.
//   {"Seq":7,"Source":"BarnChanged","SourceRef":"MailRead","Items":[{"StuffRef":1001,"Delta":2,"Total":5}]}
class EventLog {
public:
    EventLog() = default;
    EventLog(uint32_t seqID, EventSources source) : seqID(seqID), source(source) {}
    // Returns a record that only holds this pair, so that AddFrom can add it to others.
    static EventLog WithData(EventKeys key, EventValue value) { return EventLog().AddData(key, std::move(value)); }

    EventLog& AddData(EventKeys key, EventValue value);
    EventLog& AddData(const EventPairs& pairs);
    EventLog& AddFrom(const EventLog& other) { return AddData(EventPairs(other.values)); } // adds pairs, but not sets

    // Adds to the set with this index, or to a new set if the index is GetSetCount(). Ignores any larger index.
    void AddData(size_t index, EventKeys key, EventValue value);
    EventLog& AddSet(const EventPairs& pairs);
    size_t GetSetCount() const { return multiset ? multiset->size() : 0; }
    size_t GetNewSetIndex() const { return GetSetCount(); }

    std::string ToJson() const;

    uint32_t seqID = 0; // the same for all records of one action
    EventSources source = EventSources::None;

private:
    EventPairs values;
    std::optional<std::vector<EventPairs>> multiset;
};
