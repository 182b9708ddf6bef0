// Values of JSON that others have written. What is missing, or of another kind, is empty, 0 or false.
//   auto answer = JsonUtil::Read(text);   int status = JsonUtil::GetNumber(answer, "error");
#pragma once
#include "engine/object/parse.h"
#include <nlohmann/json.hpp>

namespace JsonUtil {
inline nlohmann::json Read(const std::string& text) { // null when it is none
    auto value = nlohmann::json::parse(text, nullptr, false);
    return value.is_discarded() ? nlohmann::json() : value;
}

// Throws when it is none. Unlike the parser's own complaint this one quotes nothing: the text may hold a secret.
template<class J = nlohmann::json> J ReadObject(const std::string& text) {
    J value = J::parse(text, nullptr, false);
    if (!value.is_object()) throw std::invalid_argument("no JSON object");
    return value;
}

template<class J> std::string Write(const J& value) { // characters that are none are replaced
    return value.dump(-1, ' ', false, J::error_handler_t::replace);
}

inline std::string Quote(const std::string& text) { return Write(nlohmann::json(text)); }

template<class J> J Get(const J& object, const char* key) {
    auto value = object.is_object() ? object.find(key) : object.end();
    return value == object.end() ? J() : *value;
}

template<class J> std::string ToText(const J& value) { // numbers and objects as JSON writes them
    return value.is_string() ? value.template get<std::string>() : value.is_null() ? "" : value.dump();
}

template<class J> std::string GetText(const J& object, const char* key) { return ToText(Get(object, key)); }

template<class J> int64_t GetNumber(const J& object, const char* key) { // 7 and "7"
    int64_t number = 0;
    Parse(GetText(object, key), number);
    return number;
}

template<class J> bool IsTrue(const J& object, const char* key) { return Get(object, key) == true; }
}
