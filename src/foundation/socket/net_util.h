// Numbers and strings in the format of the notice server's messages.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace NetUtil {
int32_t GetMessageId(std::string_view type);                     // type: the name of the message's class
void WriteMyString(std::string& message, std::string_view text); // throws above 65,535 bytes
std::string ReadMyString(std::string_view& message); // removes and returns the first string; throws if it is truncated
}
