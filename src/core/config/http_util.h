#pragma once
#include "engine/rx/stream.h"
#include <map>
#include <string>

// A web request in one call:   HttpUtil::Get(url, {.onNext = [SELF](std::string body) { Show(body); }});
namespace HttpUtil {
using Headers = std::map<std::string, std::string>;
struct Handlers { // each handler is optional
    Action<std::string> onNext = nullptr;
    Action<rx::Error> onError = nullptr;
    Action<> onCompleted = nullptr; // called after onNext
};

void Get(std::string url, Handlers handlers, Headers headers = {});
void Post(std::string url, std::string postData, Handlers handlers, Headers headers = {});
inline constexpr auto& GetAndGetBytes = Get; // a std::string can hold both text and bytes
inline constexpr auto& PostAndGetBytes = Post;
}
