// Numbers and texts as the messages of the notice server have them.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace NetUtil {
int32_t GetMessageId(std::string_view type);                     // of the message's class
void WriteMyString(std::string& message, std::string_view text); // throws above 65,535 bytes
std::string ReadMyString(std::string_view& message);             // takes it off the front; throws when it breaks off
}
