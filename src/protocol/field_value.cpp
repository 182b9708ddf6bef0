/*
 * Converts between the typed memory of records, lists and maps and the variant FieldValue,
 * choosing the C++ type by the field's Kind. Reading goes through Load, and writing through Store,
 * which checks type and range and throws FieldError before it changes anything. SetField uses
 * StoreAbsent for null and then clears the field's missing mark, which later decides whether a
 * zero is sent. AnyList and AnyMap apply the same Load and Store to single elements. Records,
 * lists and maps are passed as shared handles, so a change made through one handle shows in the
 * others.
 */
#include "protocol/field_value.h"
#include <bit>
#include <cfloat>
#include <cmath>
#include <limits>

// `kind` is separate from `field`, because for an element it is the field's item or key kind, not
// the field's own. A null record, list or map falls through to the empty value.
static FieldValue Load(const void* at, Kind kind, const Field& field) {
    switch (kind) {
    case Kind::Boolean: return *static_cast<const bool*>(at);
    case Kind::I8: return int64_t(*static_cast<const int8_t*>(at));
    case Kind::I16: return int64_t(*static_cast<const int16_t*>(at));
    case Kind::I32: return int64_t(*static_cast<const int32_t*>(at));
    case Kind::I64:
    case Kind::DateTime: return *static_cast<const int64_t*>(at);
    case Kind::Float: return double(*static_cast<const float*>(at));
    case Kind::Double: return *static_cast<const double*>(at);
    case Kind::String: return *static_cast<const std::string*>(at);
    case Kind::Record:
        if (auto& record = *static_cast<const Ref<Record>*>(at)) return record;
        break;
    case Kind::List:
        if (auto& list = *static_cast<const Shared<ListBody>*>(at)) return AnyList(list, field);
        break;
    case Kind::Map:
        if (auto& map = *static_cast<const Shared<MapBody>*>(at)) return AnyMap(map, field);
        break;
    case Kind::Stop: break;
    }
    return {};
}

[[noreturn]] static void Refuse(const Field& field, const std::string& wanted) {
    throw FieldError(std::string(field.name) + " takes " + wanted);
}

// Takes only an int64_t: a double such as 3.0 or a bool is refused, not converted.
static int64_t Whole(const FieldValue& value, const Field& field, int64_t least, int64_t most) {
    if (auto number = std::get_if<int64_t>(&value); number && *number >= least && *number <= most) return *number;
    Refuse(field, "a whole number from " + std::to_string(least) + " to " + std::to_string(most));
}

// The limits of Int make the cast lossless: 200 for an int8_t throws instead of becoming -56.
template<class Int> static void StoreWhole(void* at, const FieldValue& value, const Field& field) {
    using Limits = std::numeric_limits<Int>;
    *static_cast<Int*>(at) = Int(Whole(value, field, Limits::min(), Limits::max()));
}

// Needs field.names if the value is a string. A number is accepted even if the enumeration has no
// name for it.
static int32_t Number(const FieldValue& value, const Field& field) { // an enumeration's value can also be given by name
    if (auto name = std::get_if<std::string>(&value)) {
        if (auto number = field.names->Find(*name)) return *number;
        Refuse(field, "a value of " + std::string(field.names->name) + ", not " + *name);
    }
    return int32_t(Whole(value, field, INT32_MIN, INT32_MAX));
}

// Any int64_t is within the range of a float, so whole numbers need no check, though they may be
// rounded. Infinity and NaN pass; only finite numbers beyond `most` are refused, such as 1e39 for
// a float.
static double Real(const FieldValue& value, const Field& field, double most) {
    if (auto whole = std::get_if<int64_t>(&value)) return double(*whole);
    if (auto real = std::get_if<double>(&value); real && !(std::isfinite(*real) && std::abs(*real) > most))
        return *real;
    Refuse(field, "a number up to " + std::to_string(most));
}

// Returns a reference into `value`, so it is valid only as long as that is.
template<class T> static const T& Exactly(const FieldValue& value, const Field& field, const char* wanted) {
    if (auto exact = std::get_if<T>(&value)) return *exact;
    Refuse(field, wanted);
}

// Compares what determines the layout and meaning of the elements, but not name or ID, so a list
// from one field can be put into another of the same type.
static bool SameItems(const Field& a, const Field& b) {
    return a.kind == b.kind && a.item == b.item && a.key == b.key && a.record == b.record && a.names == b.names;
}

// Stores the handle, not a copy: afterwards the field and the value share one body.
template<class Any, class Body> static void StoreShared(void* at, const FieldValue& value, const Field& field) {
    auto shared = std::get_if<Any>(&value);
    if (!shared || !SameItems(shared->field(), field)) Refuse(field, "a list or map of its own type");
    *static_cast<Shared<Body>*>(at) = *shared;
}

// `at` must hold a constructed object of the kind's type, because it is assigned to. A refused
// value leaves it as it was.
static void Store(void* at, Kind kind, const Field& field, const FieldValue& value) {
    switch (kind) {
    case Kind::Boolean: *static_cast<bool*>(at) = Exactly<bool>(value, field, "true or false"); break;
    case Kind::I8: StoreWhole<int8_t>(at, value, field); break;
    case Kind::I16: StoreWhole<int16_t>(at, value, field); break;
    case Kind::I32:
        if (field.names)
            *static_cast<int32_t*>(at) = Number(value, field);
        else
            StoreWhole<int32_t>(at, value, field);
        break;
    case Kind::I64: StoreWhole<int64_t>(at, value, field); break;
    case Kind::DateTime: *static_cast<int64_t*>(at) = Whole(value, field, 0, DateTime::LastTick); break;
    case Kind::Float: *static_cast<float*>(at) = float(Real(value, field, FLT_MAX)); break;
    case Kind::Double: *static_cast<double*>(at) = Real(value, field, DBL_MAX); break;
    case Kind::String: *static_cast<std::string*>(at) = Exactly<std::string>(value, field, "a text"); break;
    case Kind::Record: {
        auto& record = Exactly<Ref<Record>>(value, field, field.record->name);
        // The type must match exactly. Null is refused here too, which keeps null records out of
        // lists, where the encoder would throw; a field is set to null through StoreAbsent.
        if (!record || &record->type() != field.record) Refuse(field, field.record->name);
        *static_cast<Ref<Record>*>(at) = record;
        break;
    }
    case Kind::List: StoreShared<AnyList, ListBody>(at, value, field); break;
    case Kind::Map: StoreShared<AnyMap, MapBody>(at, value, field); break;
    case Kind::Stop: break;
    }
}

// Numbers, booleans and dates have no null state, so they end in an exception.
static void StoreAbsent(void* at, const Field& field) {
    switch (field.kind) {
    case Kind::String: static_cast<std::string*>(at)->clear(); break;
    case Kind::Record: *static_cast<Ref<Record>*>(at) = nullptr; break;
    case Kind::List: *static_cast<Shared<ListBody>*>(at) = {}; break;
    case Kind::Map: *static_cast<Shared<MapBody>*>(at) = {}; break;
    default: Refuse(field, "a value");
    }
}

const Field& FieldOf(const Record& record, std::string_view name) {
    if (auto field = record.type().Find(name)) return *field;
    throw FieldError(std::string(record.type().name) + " has no field " + std::string(name));
}

FieldValue GetField(const Record& record, const Field& field) { return Load(record.at(field), field.kind, field); }

FieldValue GetField(const Record& record, std::string_view name) { return GetField(record, FieldOf(record, name)); }

// A null field gives an empty vector. The check of field.record keeps lists of numbers or texts
// away from the std::get below, which would throw. Records in maps aren't returned.
std::vector<Ref<Record>> RecordsIn(const Record& record, const Field& field) {
    FieldValue value = GetField(record, field);
    if (auto single = std::get_if<Ref<Record>>(&value)) return {*single};
    std::vector<Ref<Record>> records;
    if (auto list = std::get_if<AnyList>(&value); list && field.record)
        for (size_t i = 0; i < list->size(); ++i) records.push_back(std::get<Ref<Record>>((*list)[i]));
    return records;
}

void SetField(Record& record, const Field& field, const FieldValue& value) {
    if (std::holds_alternative<std::monostate>(value))
        StoreAbsent(record.at(field), field);
    else
        Store(record.at(field), field.kind, field, value);
    // Comes last, so that a refused value leaves the mark unchanged. Without it, a field set to 0
    // wouldn't be sent.
    record.setMissing(field, false);
}

void SetField(Record& record, std::string_view name, const FieldValue& value) {
    SetField(record, FieldOf(record, name), value);
}

// Must agree with Writer::Fields in encode.cpp, so that other formats leave out the same fields.
// An index of 0 means null. Comparing bits makes -0.0 count as a value.
bool ShouldEncode(const Record& record, const Field& field) {
    auto value = GetField(record, field);
    switch (field.kind) {
    case Kind::String: return !std::get<std::string>(value).empty();
    case Kind::Record: return value.index();
    case Kind::List: return value.index() && std::get<AnyList>(value).size();
    case Kind::Map: return value.index() && std::get<AnyMap>(value).size();
    default: return !record.missing(field) || BitsOf(value, field.kind) != 0;
    }
}

int64_t BitsOf(const FieldValue& number, Kind kind) {
    switch (kind) {
    case Kind::Boolean: return std::get<bool>(number);
    // Load widened the float to a double, so it is narrowed again before its bits are taken: 1.0
    // gives 0x3f800000.
    case Kind::Float: return std::bit_cast<int32_t>(float(std::get<double>(number)));
    case Kind::Double: return std::bit_cast<int64_t>(std::get<double>(number));
    case Kind::Record: throw FormatError("a null record in a list");
    default: return std::get<int64_t>(number);
    }
}

// The reverse of BitsOf. Integers aren't checked against the width of `kind` here; Store does that
// when the value is set.
FieldValue FromBits(int64_t bits, Kind kind) {
    switch (kind) {
    case Kind::Boolean: return bits != 0;
    case Kind::Float: return double(std::bit_cast<float>(int32_t(bits)));
    case Kind::Double: return std::bit_cast<double>(bits);
    default: return bits;
    }
}

// Only the field's address is kept, so the Field must outlive the list.
AnyList::AnyList(const Field& field) : Shared(ListBody::New(field.item)), field_(&field) {}

FieldValue AnyList::operator[](size_t i) const { return Load(b_->At(i), field_->item, *field_); }

void AnyList::Set(size_t i, const FieldValue& item) const { Store(b_->At(i), field_->item, *field_, item); }

// Store assigns to an existing element, so an empty one is added first. If the value is refused,
// it is removed again, and the list is as before.
static void Append(ListBody& list, Kind kind, const Field& field, const FieldValue& item) {
    void* at = list.AddEmpty();
    try {
        Store(at, kind, field, item);
    } catch (...) {
        list.Pop();
        throw;
    }
}

void AnyList::Add(const FieldValue& item) const { Append(*b_, field_->item, *field_, item); }

void AnyList::Erase(size_t i) const {
    b_->At(i);
    b_->Erase(i);
}

AnyMap::AnyMap(const Field& field) : Shared(MapBody::New(field.key, field.item)), field_(&field) {}

FieldValue AnyMap::Key(size_t i) const { return Load(b_->keys->At(i), field_->key, *field_); }

FieldValue AnyMap::operator[](size_t i) const { return Load(b_->values->At(i), field_->item, *field_); }

// Returns size() if the key is absent. An integer key goes through Store, which checks its range
// and, if the field has names, also accepts a name. A key of the wrong type throws, even when only
// searching.
size_t AnyMap::Position(const FieldValue& key) const {
    if (field_->key == Kind::String) return b_->Find(Exactly<std::string>(key, *field_, "texts as keys"));
    int32_t number;
    Store(&number, Kind::I32, *field_, key);
    return b_->Find(number);
}

FieldValue AnyMap::Find(const FieldValue& key) const {
    size_t i = Position(key);
    return i == size() ? FieldValue() : (*this)[i];
}

// An existing key keeps its place and only its value is replaced. For a new key the value goes
// first: if it is refused, neither list has grown and the index is untouched.
void AnyMap::Set(const FieldValue& key, const FieldValue& value) const {
    if (size_t i = Position(key); i != size()) return Store(b_->values->At(i), field_->item, *field_, value);
    Append(*b_->values, field_->item, *field_, value);
    Append(*b_->keys, field_->key, *field_, key);
    // Has to follow both appends, because it indexes the key that is now last.
    b_->IndexLast();
}

bool AnyMap::Erase(const FieldValue& key) const {
    size_t i = Position(key);
    if (i == size()) return false;
    b_->Erase(i);
    return true;
}
