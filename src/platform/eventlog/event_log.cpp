/*
 * Builds analytics records and writes them as JSON. Values become text as soon as they are
 * constructed, strings being escaped at that point, so ToJson only adds names, quotes and
 * punctuation. Pairs and sets keep the order in which they were added.
 */
#include "platform/eventlog/event_log.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "engine/device/culture.h"
#include "foundation/text/format.h"
#include <algorithm>
#include <charconv>

// The formatted date goes through the string constructor, so it is escaped and later quoted.
EventValue::EventValue(DateTime time) : EventValue(Locale::Current()->Culture()->FormatDate(time, "G")) {}

EventValue::EventValue(float n) : type(EventValueType::Float) { // seven digits at most: 12.25, 1E+07, 2.5E-06
    char digits[16];
    text.assign(digits, std::to_chars(digits, std::end(digits), n, std::chars_format::general, 7).ptr);
    std::ranges::replace(text, 'e', 'E');
}

EventValue::EventValue(const std::string& s) : type(EventValueType::String), text(StringUtil::ToJsonString(s)) {}

EventLog& EventLog::AddData(EventKeys key, EventValue value) {
    values.push_back({key, std::move(value)});
    return *this;
}

EventLog& EventLog::AddData(const EventPairs& pairs) {
    values.insert(values.end(), pairs.begin(), pairs.end());
    return *this;
}

void EventLog::AddData(size_t index, EventKeys key, EventValue value) {
    if (!multiset) multiset.emplace();
    // An index equal to the size opens a new set. AddSet relies on this: with two sets present,
    // its first pair creates set 2 and the others join it. Empty pairs add no set.
    if (index == multiset->size()) multiset->emplace_back();
    if (index < multiset->size()) (*multiset)[index].push_back({key, std::move(value)});
}

EventLog& EventLog::AddSet(const EventPairs& pairs) {
    size_t index = GetNewSetIndex();
    for (auto& [key, value] : pairs) AddData(index, key, value);
    return *this;
}

static std::string JsonMembers(const EventPairs& pairs) {
    std::vector<std::string> members;
    for (auto& [key, value] : pairs) {
        // Only strings get quotes; their text is already escaped and must not be escaped again.
        auto format = value.type == EventValueType::String ? R"("{0}":"{1}")" : R"("{0}":{1})";
        members.push_back(Format(format, Name(key), value.text));
    }
    return StringUtil::GetStringFromList(members);
}

std::string EventLog::ToJson() const {
    std::string json = Format(R"({{"Seq":{0},"Source":"{1}")", seqID, Name(source));
    if (!values.empty()) json += "," + JsonMembers(values);
    if (multiset) {
        std::vector<std::string> sets;
        for (auto& set : *multiset) sets.push_back("{" + JsonMembers(set) + "}");
        json += R"(,"Items":[)" + StringUtil::GetStringFromList(sets) + "]";
    }
    return json + "}";
}
