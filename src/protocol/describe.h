// For generated sources only: the static descriptions of enumerations and record types.
#pragma once
#include "protocol/record.h"
#include <cstddef>
#pragma GCC diagnostic ignored "-Winvalid-offsetof"

extern const RecordType* const messagesById[];
extern const size_t messageCount;

constexpr int32_t MessageId(const char* name) {
    uint32_t h = 5381;
    while (*name) h = h * 33 + uint8_t(*name++);
    return int32_t(h);
}
template<class R> struct Fields {
    using T = R;
    static const Field list[];
};
template<class E> struct Values { static const EnumValue list[]; };
template<class T> Record* Make() { return new (ByNew{}) T; }

#define DESCRIBE_ENUM(E, NAME, ...)                                                                                    \
    template<> constinit const EnumValue Values<E>::list[] = {__VA_ARGS__};                                            \
    constinit const EnumType E##_names = {NAME, Values<E>::list, sizeof(Values<E>::list) / sizeof(EnumValue)};
#define DESCRIBE(T, NAME, COUNT)                                                                                       \
    const RecordType& T::type() const { return T##_record; }                                                           \
    constinit const RecordType T##_record = {                                                                          \
        NAME, Fields<T>::list, COUNT, offsetof(T, missing_), sizeof(T), MessageId(NAME), &Make<T>};
