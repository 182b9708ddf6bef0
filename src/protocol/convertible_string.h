#pragma once
#include "engine/object/parse.h"
#include "protocol/record.h"

namespace Orvo {
// Converts a string to a value: Orvo::ConvertibleString("1.5,2,-3").ToType<Orvo::Vector3f>()
// An empty string becomes 0, false or DateTime(), but not a record. Strings that can't be converted throw FormatError,
// except in ToBoolean, which returns false.
class ConvertibleString {
public:
    explicit ConvertibleString(std::string source) : sourceStr(std::move(source)) {}

    bool ToBoolean() const { return sourceStr == "1" || sourceStr == "true"; }
    int8_t ToSByte() const { return Value<int8_t>(); }
    uint8_t ToByte() const { return Value<uint8_t>(); }
    int16_t ToInt16() const { return Value<int16_t>(); }
    uint16_t ToUInt16() const { return Value<uint16_t>(); }
    int32_t ToInt32() const { return Value<int32_t>(); }
    uint32_t ToUInt32() const { return Value<uint32_t>(); }
    int64_t ToInt64() const { return Value<int64_t>(); }
    uint64_t ToUInt64() const { return Value<uint64_t>(); }
    float ToSingle() const { return Ungrouped().Value<float>(); }
    double ToDouble() const { return Ungrouped().Value<double>(); }
    double GetDoubleValue() const { return ToDouble(); }
    double ToDecimal() const; // throws if the number has an exponent
    char16_t ToChar() const;  // the string's only character; 0 if it is empty
    DateTime ToDateTime() const { return Value<DateTime>(); }
    const std::string& ToString() const { return sourceStr; }

    // Converts the parts between the commas to the record's fields, in their order. Fields without a part stay unset. R
    // can be a position, size, rectangle, vector, colour, item with its count, or bingo reward.
    template<class R> Ref<R> ToType() const {
        auto record = New<R>();
        Fill(*record);
        return record;
    }

private:
    template<class T> T Value() const {
        T value{};
        if (!sourceStr.empty() && !Parse(sourceStr, value)) Fail(std::is_same_v<T, DateTime> ? "date" : "number");
        return value;
    }
    ConvertibleString Ungrouped() const; // 1,234.5 becomes 1234.5
    [[noreturn]] void Fail(const char* target) const;
    void Fill(Record& record) const;

    std::string sourceStr;
};
}
