// One message <-> the bytes that travel: its id, its record, and after an answer its trailer.
#pragma once
#include "protocol/record.h"

// Both ends compute ids from full names ("Orvo.TSAccountByeReq"), by their UTF-16 units.
template<class Unit> constexpr int32_t MessageId(std::basic_string_view<Unit> name) {
    uint32_t id = 5381;
    for (Unit unit : name) id = id * 33 + std::make_unsigned_t<Unit>(unit);
    return int32_t(id);
}

const RecordType* AnswerTo(const RecordType& request); // XAck of XReq; null for a message that has no answer

std::string WriteMessage(const Record& message); // throws FormatError
int32_t MessageIdOf(std::string_view bytes);     // 0: too short to hold one
Ref<Record> ReadMessage(std::string_view bytes); // null: unknown or malformed
// Without an id before it, as a table or the entry service's answer.
Ref<Record> ReadMessage(const RecordType& type, std::string_view bytes, std::string* fault = nullptr);
