// Converts a message to the bytes that are sent, and back: its ID, its record and, after a response, its trailer.
#pragma once
#include "protocol/record.h"

// Client and servers compute a message's ID from the UTF-16 units of its full name, such as "Orvo.TSAccountByeReq".
template<class Unit> constexpr int32_t MessageId(std::basic_string_view<Unit> name) {
    uint32_t id = 5381;
    for (Unit unit : name) id = id * 33 + std::make_unsigned_t<Unit>(unit);
    return int32_t(id);
}

const RecordType* ResponseTypeOf(const RecordType& request); // XAck for XReq; null if the message has no response

std::string WriteMessage(const Record& message); // throws FormatError
int32_t MessageIdOf(std::string_view bytes);     // 0: too short to contain an ID
Ref<Record> ReadMessage(std::string_view bytes); // null: unknown or malformed
// Reads bytes without a leading ID, such as a table or the entry service's response.
Ref<Record> ReadMessage(const RecordType& type, std::string_view bytes, std::string* fault = nullptr);
