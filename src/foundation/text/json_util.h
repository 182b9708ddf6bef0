// Values of JSON that others have written. What is missing, or of another kind, is empty, 0 or false.
//   auto answer = JsonUtil::Read(text);   int status = JsonUtil::GetNumber(answer, "error");
#pragma once
#include "engine/object/parse.h"
#include <nlohmann/json.hpp>

namespace JsonUtil {
// Values are copied, compared and written by recursion: one that is nested without end would overrun the stack.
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

// The one way from a text to a value. Null when the text is no JSON, or is nested too deep.
template<class J = nlohmann::json> J Read(const std::string& text) {
    if (IsNestedTooDeep(text)) return J();
    J value = J::parse(text, nullptr, /*allow_exceptions=*/false);
    if (value.is_discarded()) return J();
    return value;
}

// Throws when it is none. Unlike the parser's own complaint this one quotes nothing: the text may hold a secret.
template<class J = nlohmann::json> J ReadObject(const std::string& text) {
    J value = Read<J>(text);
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
