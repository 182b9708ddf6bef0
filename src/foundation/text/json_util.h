// Reads and writes JSON. A missing value is read as empty, 0 or false, and so is one that can't be converted.
//   auto response = JsonUtil::Read(text);   int status = JsonUtil::GetNumber(response, "error");
#pragma once
#include "engine/object/parse.h"
#include <nlohmann/json.hpp>

namespace JsonUtil {
// Values are copied, compared and written recursively, so a value nested too deeply would overflow the stack.
constexpr int DeepestNesting = 100;

inline bool IsNestedTooDeep(std::string_view text) {
    int depth = 0;
    bool isQuoted = false;
    for (size_t i = 0; i < text.size() && depth <= DeepestNesting; ++i) {
        char c = text[i];
        if (c == '"')
            isQuoted = !isQuoted;
        else if (isQuoted && c == '\\')
            ++i;
        else if (!isQuoted && (c == '[' || c == '{'))
            ++depth;
        else if (!isQuoted && (c == ']' || c == '}'))
            --depth;
    }
    return depth > DeepestNesting;
}

// Parses JSON. Use this wherever JSON is read. Returns null if the text isn't JSON or is nested too deeply.
template<class J = nlohmann::json> J Read(const std::string& text) {
    if (IsNestedTooDeep(text)) return J();
    J value = J::parse(text, nullptr, /*allow_exceptions=*/false);
    if (value.is_discarded()) return J();
    return value;
}

// Throws if the text isn't a JSON object. The error doesn't quote the text, which may contain a secret.
template<class J = nlohmann::json> J ReadObject(const std::string& text) {
    J value = Read<J>(text);
    if (!value.is_object()) throw std::invalid_argument("not a JSON object");
    return value;
}

template<class J> std::string Write(const J& value) { // replaces invalid characters
    return value.dump(-1, ' ', false, J::error_handler_t::replace);
}

inline std::string Quote(const std::string& text) { return Write(nlohmann::json(text)); }

template<class J> J Get(const J& object, const char* key) {
    auto value = object.is_object() ? object.find(key) : object.end();
    return value == object.end() ? J() : *value;
}

template<class J> std::string ToText(const J& value) { // converts numbers and objects to JSON
    return value.is_string() ? value.template get<std::string>() : value.is_null() ? "" : value.dump();
}

template<class J> std::string GetText(const J& object, const char* key) { return ToText(Get(object, key)); }

template<class J> int64_t GetNumber(const J& object, const char* key) { // accepts both 7 and "7"
    int64_t number = 0;
    Parse(GetText(object, key), number);
    return number;
}

template<class J> bool IsTrue(const J& object, const char* key) { return Get(object, key) == true; }
}
