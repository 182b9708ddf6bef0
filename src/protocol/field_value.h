// Access to the fields of records whose type is known only at run time, for example for scripts and JSON.
//   SetField(*mail, "Title", "Hello");                               throws FieldError if Title isn't a string
//   auto title = std::get<std::string>(GetField(*mail, "Title"));
#pragma once
#include "protocol/record.h"
#include <variant>
#include <vector>

class AnyList;
class AnyMap;

// The value of a field. monostate: null. Integers of any width, enumerations, dates and time spans are int64_t.
using FieldValue = std::variant<std::monostate, bool, int64_t, double, std::string, Ref<Record>, AnyList, AnyMap>;

struct FieldError : std::runtime_error {
    using runtime_error::runtime_error;
};

// A list of any type. Like a List, it is a handle to a shared list.
class AnyList : public Shared<ListBody> {
public:
    explicit AnyList(const Field& field); // a new, empty list
    AnyList(Shared list, const Field& field) : Shared(std::move(list)), field_(&field) {}
    const Field& field() const { return *field_; }
    size_t size() const { return b_->size; }
    FieldValue operator[](size_t i) const;
    void Set(size_t i, const FieldValue& item) const;
    void Add(const FieldValue& item) const;
    void Erase(size_t i) const;

private:
    const Field* field_;
};

// A map of any type. Its keys are integers or strings.
class AnyMap : public Shared<MapBody> {
public:
    explicit AnyMap(const Field& field);
    AnyMap(Shared map, const Field& field) : Shared(std::move(map)), field_(&field) {}
    const Field& field() const { return *field_; }
    size_t size() const { return b_->keys->size; }
    FieldValue Key(size_t i) const; // in insertion order
    FieldValue operator[](size_t i) const;
    FieldValue Find(const FieldValue& key) const;
    void Set(const FieldValue& key, const FieldValue& value) const;
    bool Erase(const FieldValue& key) const;

private:
    size_t Position(const FieldValue& key) const;
    const Field* field_;
};

const Field& FieldOf(const Record& record, std::string_view name); // throws FieldError if there is no such field
FieldValue GetField(const Record& record, const Field& field);
FieldValue GetField(const Record& record, std::string_view name);
void SetField(Record& record, const Field& field, const FieldValue& value);
void SetField(Record& record, std::string_view name, const FieldValue& value);
// Returns the field's record, or the records in its list.
std::vector<Ref<Record>> RecordsIn(const Record& record, const Field& field);

// Returns whether the field is sent. It isn't if it is empty, or 0 and marked as missing. This function and the next
// two are for encoders and decoders of other formats.
bool ShouldEncode(const Record& record, const Field& field);
int64_t BitsOf(const FieldValue& number, Kind kind); // a bool or a number of any kind, as an integer
FieldValue FromBits(int64_t bits, Kind kind);
