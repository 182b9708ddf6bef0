/*
 * Gets the ID of a message by passing its name to MessageId.
 */
#include "net/message_hash.h"
#include "protocol/message.h"

int32_t MessageHash::GetHashCode(std::u16string_view fullName) { return MessageId(fullName); }
