// For generated sources and record.cpp only: the static descriptions of enumerations and record types.
#pragma once
#include "protocol/message.h"
#include "protocol/table.h"
#include <cstddef>
#pragma GCC diagnostic ignored "-Winvalid-offsetof"

extern const std::span<const RecordType* const> recordsByName, messagesById, requestsById;
extern const std::span<const EnumType* const> enumsByName;

// The alias T lets an initializer of `list` name the record type without repeating it, as in
// offsetof(T, ...).
template<class R> struct Fields {
    using T = R;
    static const Field list[];
};
template<class E> struct Values {
    static const EnumValue list[];
};
// Constructs the record in memory that the caller supplies. Reader::Child gets type.size bytes for
// it, so that size has to be sizeof(T).
template<class T> Record* Make(void* at) { return new (at) T; }
// Returns null for a record type without a `Records` member that SetTable accepts. The cast is
// unchecked, so the function must only be given a T.
template<class T> constexpr auto UseTable() -> void (*)(Record&) {
    if constexpr (requires(T& t) { SetTable(t.Records); })
        return [](Record& table) { SetTable(static_cast<T&>(table).Records); };
    else
        return nullptr;
}

#define DESCRIBE_ENUM(E, NAME, ...)                                                                                    \
    template<> constinit const EnumValue Values<E>::list[] = {__VA_ARGS__};                                            \
    constinit const EnumType E##_names = {NAME, Values<E>::list, sizeof(Values<E>::list) / sizeof(EnumValue)};
// The field list must end with an entry whose name is null, because the encoder stops there
// instead of using COUNT.
#define DESCRIBE(T, NAME, COUNT)                                                                                       \
    const RecordType& T::type() const { return T##_record; }                                                           \
    constinit const RecordType T##_record = {NAME, Fields<T>::list, COUNT, offsetof(T, missing_), sizeof(T),           \
        MessageId(std::string_view(NAME)), &Make<T>, UseTable<T>()};
