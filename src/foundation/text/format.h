// Formats text with placeholders: Format("{0} / {1:00}", name, 7) returns "name / 07". {{ and }} stand for braces. The
// format of a number follows the colon:
//   D2 07    N0 1,234    N2 1,234.50    F2 1234.50    P0 45%    X2 0F    00 07    0.## 1.5    #,##0 1,234
// Numbers are rounded half away from zero. A minimum width can precede the colon: {0,5} aligns right, {0,-5} left.
#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

struct BadFormat : std::invalid_argument {
    using std::invalid_argument::invalid_argument;
};

// How numbers are written in the player's language.
struct NumberStyle {
    std::string group = ",", point = ".";
};

std::string FormatNumber(int64_t n, std::string_view format, const NumberStyle& style = {});
std::string FormatNumber(double n, std::string_view format, const NumberStyle& style = {});
std::string FormatNumber(float n, std::string_view format, const NumberStyle& style = {});

struct FormatValue {
    std::variant<std::string, int64_t, double, float> value;
    FormatValue(std::string s) : value(std::move(s)) {}
    FormatValue(std::string_view s) : value(std::string(s)) {}
    FormatValue(const char* s) : value(std::string(s ? s : "")) {}
    FormatValue(bool b) : value(std::string(b ? "True" : "False")) {}
    FormatValue(double n) : value(n) {}
    FormatValue(float n) : value(n) {}
    template<class T>
        requires std::is_integral_v<T>
    FormatValue(T n) : value(int64_t(n)) {}
};
std::string FormatValues(
    std::string_view format, const std::vector<FormatValue>& values, const NumberStyle& style = {});

template<class... A> std::string Format(std::string_view format, const A&... values) {
    return FormatValues(format, {FormatValue(values)...});
}
