// Records: the structures of the schema (schema/*.thrift), generated as plain C++ classes.
#pragma once
#include "protocol/names.h"
#include <span>

class Record;
struct RecordType;

struct Field {
    const char* name;
    const RecordType* record; // the record type of the value, or of a list's or map's elements
    const EnumType* names;    // the enum of the value, of a list's or map's elements, or of a map's keys
    int16_t id;
    uint16_t offset;
    Kind kind, item, key;
    uint8_t head; // low half: wire type; high half: difference from the previous ID if that is 1 to 15, otherwise 0
};

struct RecordType {
    const char* name;    // such as "Orvo.GuildMember"
    const Field* fields; // in the order of the schema, followed by one with Kind::Stop
    uint16_t count;
    uint16_t missing, size; // missing: the offset of the bits for missing fields
    int32_t id;             // the message's ID, if the record is a message
    Record* (*make)(void*); // constructs a record in the given memory of `size` bytes
    void (*use)(Record&);   // makes the game use this table's rows; null: not a table
    Ref<Record> New() const;
    std::string_view ShortName() const; // such as "GuildMember"
    std::span<const Field> Fields() const { return {fields, count}; }
    const Field* Find(std::string_view name) const;
};

std::span<const RecordType* const> AllRecords();         // sorted by name
const RecordType* FindRecord(std::string_view fullName); // null: unknown; this also applies to the functions below
const EnumType* FindEnum(std::string_view fullName);
const RecordType* FindMessage(int32_t id); // a message for clients: a response, notification or route
const RecordType* FindRequest(int32_t id); // a message for servers

class Record : public Obj {
public:
    virtual const RecordType& type() const = 0; // lower case, so that no field of the schema hides it
    // Encode omits a scalar that is 0 and marked as missing. New<T>() marks no fields, and Decode marks those that
    // weren't in the data.
    bool missing(const Field& f) const { return Missing()[Index(f) >> 5] >> (Index(f) & 31) & 1; }
    void setMissing(const Field& f, bool missing = true) {
        uint32_t mark = 1u << (Index(f) & 31), &marks = Missing()[Index(f) >> 5];
        marks = missing ? marks | mark : marks & ~mark;
    }
    void* at(const Field& f) const { return const_cast<char*>(reinterpret_cast<const char*>(this)) + f.offset; }

    static void* operator new(size_t size, ByNew);
    static void* operator new(size_t, void* at) { return at; }
    static void operator delete(void* at, size_t size) noexcept;

private:
    size_t Index(const Field& f) const { return &f - type().fields; }
    uint32_t* Missing() const {
        return reinterpret_cast<uint32_t*>(const_cast<char*>(reinterpret_cast<const char*>(this)) + type().missing);
    }
};

// For generated headers, which begin every class with this.
#define RECORD(words)                                                                                                  \
    const RecordType& type() const override;                                                                           \
    uint32_t missing_[words] = {};

namespace Orvo {
struct ReqBase : Record {};
struct NotiBase : Record {};
struct RouteBase : Record {};
struct AckBase : Record {
    Ref<::Orvo::GlobalAchievement> GlobalAchievement; // the trailer, sent after the response, not as one of its fields
};
}

std::string ResultName(const Record& response); // the name of its "Result", or "" if it has none
std::string Text(const Record& r);              // for the log: {Name: value, ...}

std::string Encode(const Record& r); // throws FormatError
// Reads a record from the front of `data` and removes it there. If it is malformed, returns false, with `r` partly read
// and the place in `fault`.
bool Decode(std::string_view& data, Record& r, std::string* fault = nullptr);
struct FormatError : std::runtime_error {
    using runtime_error::runtime_error;
};
