#pragma once
#include "protocol/record.h"

// The IDs that client and server use for the types of messages.
namespace MessageHash {
int32_t GetHashCode(std::u16string_view fullName); // fullName: such as u"Orvo.TSAccountByeReq"
inline int32_t ToId(const RecordType& type) { return type.id; }
}
