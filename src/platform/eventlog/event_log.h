#pragma once
#include "engine/object/date_time.h"
#include "platform/eventlog/event_keys.h"
#include "platform/eventlog/event_sources.h"
#include <concepts>
#include <optional>
#include <vector>

enum class EventValueType { Int, Long, Float, String };

// A number or a text, ready for JSON. Of an enumeration it is the name.
struct EventValue {
    template<std::integral N>
    EventValue(N n) : type(sizeof n > 4 ? EventValueType::Long : EventValueType::Int), text(std::to_string(n)) {}
    template<NamedEnum E> EventValue(E e) : EventValue(Name(e)) {}
    EventValue(float n);
    EventValue(DateTime time); // as the player's country writes it
    EventValue(const std::string& s);
    EventValue(const char* s) : EventValue(std::string(s)) {}

    EventValueType type;
    std::string text; // escaped, without quotes
};

struct EventPair {
    EventKeys key;
    EventValue value;
};
using EventPairs = std::vector<EventPair>; // a key may stand in them twice

// One record of the analytics log: pairs, and sets of pairs for details such as items.
//   {"Seq":7,"Source":"BarnChanged","SourceRef":"MailRead","Items":[{"StuffRef":1001,"Delta":2,"Total":5}]}
class EventLog {
public:
    EventLog() = default;
    EventLog(uint32_t seqID, EventSources source) : seqID(seqID), source(source) {}
    // Only carries a tag into other records, and is not committed itself.
    static EventLog WithData(EventKeys key, EventValue value) { return EventLog().AddData(key, std::move(value)); }

    EventLog& AddData(EventKeys key, EventValue value);
    EventLog& AddData(const EventPairs& pairs);
    EventLog& AddFrom(const EventLog& other) { return AddData(EventPairs(other.values)); } // not its sets

    void AddData(size_t index, EventKeys key, EventValue value); // to that set, or to the next new one; else to none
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
