#pragma once
#include "protocol/record.h"

// The numbers by which both ends know the types of messages.
namespace MessageHash {
int32_t GetHashCode(std::u16string_view fullName); // u"Orvo.TSAccountByeReq"
inline int32_t ToId(const RecordType& type) { return type.id; }
}
