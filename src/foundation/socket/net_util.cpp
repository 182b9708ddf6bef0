/*
 * Derives message ids from type names and stores texts behind a two-byte length, lowest byte
 * first; reading removes a text from the front of the view, so texts must be read in the order
 * they were written.
 */
#include "foundation/socket/net_util.h"
#include <stdexcept>

int32_t NetUtil::GetMessageId(std::string_view type) {
    uint32_t id = 0;
    // Wraps at 32 bits; "AB" gives 65 * 131 + 66 = 8581.
    for (char c : type) id = id * 131 + uint8_t(c);
    return int32_t(id);
}

void NetUtil::WriteMyString(std::string& message, std::string_view text) {
    if (text.size() > UINT16_MAX) throw std::length_error("a text is too long for a message");
    message += {char(text.size()), char(text.size() >> 8)};
    message += text;
}

std::string NetUtil::ReadMyString(std::string_view& message) {
    if (message.size() < 2) throw std::runtime_error("a message is truncated");
    size_t size = uint8_t(message[0]) | uint8_t(message[1]) << 8;
    // Both checks come before the view is changed, so a truncated message leaves it as it was.
    if (message.size() < 2 + size) throw std::runtime_error("a message is truncated");
    std::string text(message.substr(2, size));
    message.remove_prefix(2 + size);
    return text;
}
