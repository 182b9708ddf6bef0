/*
 * Converts WrittenRow values to typed records, one per output file, and reports a fault at the
 * place of the row that caused it. The constructor of TableMaker indexes the rows by Name and key.
 * Make then creates a record for each row and finally applies the additions, which change records
 * that must exist by then. Text becomes a value on the path SetFields, WholeValue, OneValue,
 * PlainValue, with the schema's Field deciding the type. Translated texts go to a separate file
 * per language.
 */
#include "tools/rows/tables.h"
#include "engine/assets/text_table.h"
#include "engine/object/parse.h"
#include "protocol/field_value.h"
#include "tools/rows/references.h"
#include <cmath>

namespace {
using Key = std::variant<int64_t, std::string>; // for an enumeration, the number

// A table has rows, texts, or both. These return null for what it doesn't have.
const RecordType* RowsTable(const std::string& name) { return FindRecord("Orvo.Blueprint." + name + "Table"); }
const RecordType* TextsTable(const std::string& name) { return FindRecord("Orvo.Blueprint.L10N." + name + "Table"); }
// These two rely on the order of the schema: field 0 of a table is its map of records, and field 0
// of such a record is its key.
const Field& RecordsOf(const RecordType& table) { return table.fields[0]; }
const Field& KeyFieldOf(const RecordType& table) { return RecordsOf(table).record->fields[0]; }

FieldValue ValueOfKey(const Key& key) {
    return std::visit([](auto& value) { return FieldValue(value); }, key);
}

Ref<Record> NewEmpty(const RecordType& type) { // fields that stay 0 aren't encoded
    auto record = type.New();
    // SetFields depends on this: it uses ShouldEncode to detect a field that has already been
    // written.
    for (auto& field : type.Fields()) record->setMissing(field);
    return record;
}

template<class T> T Parsed(const std::string& text, const Field& field, const char* wanted) {
    T value{};
    if (!Parse(text, value)) throw FieldError(std::string(field.name) + " takes " + wanted + ", not " + text);
    return value;
}

FieldValue PlainValue(const std::string& text, const Field& field, Kind kind) {
    switch (kind) {
    case Kind::String: return text;
    case Kind::Boolean: return Parsed<bool>(text, field, "true or false");
    case Kind::Float:
    case Kind::Double: return Parsed<double>(text, field, "a number");
    case Kind::DateTime: return Parsed<DateTime>(text, field, "a date and time").ticks;
    default:
        // The names of an enumeration are tried first, then a whole number, so such a field takes
        // either.
        if (auto number = field.names ? field.names->Find(text) : nullptr) return int64_t(*number);
        return Parsed<int64_t>(text, field, field.names ? field.names->name : "a whole number");
    }
}

// A FieldError doesn't say which row is at fault. This adds the row's place, so work that can
// throw one must run within it.
template<class Work> void AtPlaceOf(const WrittenRow& row, Work work) try { work(); } catch (const FieldError& fault) {
    throw RowError(row.place, fault.what());
}

// Replaces "1.5*Price" with 1.5 times the row's Price, rounded. Returns any other text unchanged.
std::string Calculated(const std::string& text, const WrittenRow& row) {
    auto factors = SplitAt('*', text);
    if (factors.size() != 2) return text;
    auto written = row.fields.find(factors[1]);
    double times = 0, value = 0;
    if (written == row.fields.end() || !Parse(factors[0], times) || !Parse(written->second, value))
        throw FieldError(row.table + " " + row.key + " has no number to calculate " + text);
    // lround rounds halves away from zero: with a Price of 3, 1.5*Price is 4.5 and gives 5.
    return std::to_string(std::lround(times * value));
}

class TableMaker {
public:
    // The names of all rows must be known before the first key is read, because a key may be the
    // Name of a row that comes later. The members keep pointers to the rows, so the vector must
    // outlive this object and stay unchanged.
    explicit TableMaker(const std::vector<WrittenRow>& rows) {
        for (auto& row : rows) NoteName(row);
        for (auto& row : rows)
            if (row.isAddition)
                additions_.push_back(&row);
            else
                AtPlaceOf(row, [&] { NoteKey(row); });
    }

    std::map<std::string, Ref<Record>> Make() {
        for (auto& table : rows_)
            for (auto& row : table.second) AtPlaceOf(*row.second, [&] { Add(row.first, *row.second); });
        for (auto* addition : additions_) AtPlaceOf(*addition, [&] { Complete(*addition); });
        return files_;
    }

private:
    void NoteName(const WrittenRow& row) {
        auto name = row.fields.find("Name");
        int64_t id;
        // Collects each ID with this name. Rows may share a Name as long as nothing refers to it;
        // IdOf throws when it is used.
        if (name != row.fields.end() && Parse(row.key, id)) idsByName_[{row.table, name->second}].push_back(id);
    }

    void NoteKey(const WrittenRow& row) {
        // Keys are compared after they are resolved. In a table whose key refers to Stuff, 20101
        // and its name Wheat are therefore the same key.
        auto [other, isNew] = rows_[row.table].emplace(KeyOf(row), &row);
        if (!isNew) throw FieldError(row.table + " " + row.key + " is already defined at " + other->second->place);
    }

    Key KeyOf(const WrittenRow& row) const {
        const RecordType* table = RowsTable(row.table) ? RowsTable(row.table) : TextsTable(row.table);
        if (!table) throw FieldError("there is no table " + row.table);
        const Field& field = KeyFieldOf(*table);
        if (field.kind == Kind::String) return row.key;
        std::string target = TableReferredTo(row.table, field);
        return target.empty() ? std::get<int64_t>(PlainValue(row.key, field, field.kind)) : IdOf(target, row.key);
    }

    int64_t IdOf(const std::string& table, const std::string& idOrName) const {
        // A number is returned without a check that its row exists. KeyOf needs this, since it
        // runs while rows_ is still being filled.
        if (int64_t id; Parse(idOrName, id)) return id;
        auto named = idsByName_.find({table, idOrName});
        if (named == idsByName_.end()) throw FieldError("there is no " + table + " " + idOrName);
        auto& ids = named->second;
        if (ids.size() > 1)
            throw FieldError(table + " " + std::to_string(ids[0]) + " and " + std::to_string(ids[1]) +
                             " are both called " + idOrName);
        return ids[0];
    }

    // Adds the check that IdOf leaves out. It needs the complete rows_, so it may run during Make
    // but not in the constructor. An ID of 0 or less passes without a row.
    int64_t Reference(const std::string& table, const std::string& idOrName) const {
        int64_t id = IdOf(table, idOrName);
        bool isThere = rows_.contains(table) && rows_.at(table).contains(id);
        if (id > 0 && !isThere) throw FieldError("there is no " + table + " " + idOrName);
        return id;
    }

    // Returns the field's value, or one item of its list. `target`: the table that it refers to, if any.
    FieldValue OneValue(const std::string& text, const Field& field, Kind kind, const std::string& target) const {
        if (kind == Kind::I32 && !target.empty()) return Reference(target, text);
        if (kind != Kind::Record) return PlainValue(text, field, kind);
        auto parts = SplitAt(',', text);
        if (parts.size() != field.record->count)
            throw FieldError(std::string(field.name) + " takes " + std::to_string(field.record->count) + " values");
        auto record = NewEmpty(*field.record);
        for (size_t i = 0; i < parts.size(); ++i) {
            const Field& member = field.record->fields[i];
            // Only the first member can be the reference: if the target is Stuff, Wheat,3 becomes
            // the ID of Wheat and a plain 3.
            SetField(*record, member, OneValue(parts[i], member, member.kind, i == 0 ? target : ""));
        }
        return record;
    }

    FieldValue WholeValue(const std::string& text, const Field& field, const std::string& target) const {
        if (field.kind != Kind::List) return OneValue(text, field, field.kind, target);
        AnyList list(field);
        // Semicolons separate first and OneValue then splits at commas, so Wheat,3;Corn,1 gives
        // two records. It takes field.item as the kind, because field.kind is List here.
        for (auto& item : SplitAt(';', text)) list.Add(OneValue(item, field, field.item, target));
        return list;
    }

    // Appends a new row, which has only its key, to the file's table.
    Ref<Record> Append(const std::string& file, const RecordType& type, const Key& key) {
        auto& table = files_[file];
        if (!table) {
            table = type.New();
            SetField(*table, RecordsOf(type), AnyMap(RecordsOf(type)));
        }
        auto row = NewEmpty(*RecordsOf(type).record);
        SetField(*row, KeyFieldOf(type), ValueOfKey(key));
        // Callers fill the row through the returned Ref after it is stored. Nothing is written
        // back after Set, so this relies on GetField giving access to the table's own map.
        std::get<AnyMap>(GetField(*table, RecordsOf(type))).Set(ValueOfKey(key), row);
        return row;
    }

    void Add(const Key& key, const WrittenRow& written) {
        if (auto type = RowsTable(written.table))
            AddRow(*type, key, written);
        else if (!written.fields.empty())
            throw FieldError(written.table + " has only texts");
        if (auto type = TextsTable(written.table))
            AddTexts(*type, key, written);
        else if (!written.texts.empty())
            throw FieldError(written.table + " has no texts");
    }

    void AddRow(const RecordType& type, const Key& key, const WrittenRow& written) {
        auto row = Append(written.table + ".bytes", type, key);
        // Reference is called for its exception alone: when KeyOf resolved this key, it couldn't
        // yet check that the row exists.
        if (std::string target = TableReferredTo(written.table, KeyFieldOf(type)); !target.empty())
            Reference(target, written.key);
        SetFields(*row, written);
    }

    void Complete(const WrittenRow& addition) {
        if (auto value = SplitAt('=', addition.key); value.size() == 2)
            CompleteAllWith(value[0], value[1], addition);
        else
            CompleteRow(IdOf(addition.table, addition.key), addition);
    }

    // Adds the fields to all rows in which `field` has this value. A row's own values take precedence.
    void CompleteAllWith(const std::string& field, const std::string& value, const WrittenRow& addition) {
        bool isThereOne = false;
        for (auto& [key, row] : rows_[addition.table]) {
            // Compares the text as written, so 1 doesn't match 1.0. Fields that came from other
            // additions aren't seen here.
            auto written = row->fields.find(field);
            if (written == row->fields.end() || written->second != value) continue;
            isThereOne = true;
            // Each row needs its own copy, as the omitted fields and calculated values differ.
            // Omitting comes first, so a row with its own value needs no number to calculate from.
            WrittenRow rest = addition;
            std::erase_if(rest.fields, [&](auto& added) { return row->fields.contains(added.first); });
            for (auto& added : rest.fields) added.second = Calculated(added.second, *row);
            CompleteRow(key, rest);
        }
        if (!isThereOne) throw FieldError("there is no " + addition.table + " with " + addition.key);
    }

    void CompleteRow(const Key& key, const WrittenRow& addition) {
        FieldValue row;
        if (auto table = files_.find(addition.table + ".bytes"); table != files_.end()) {
            auto rows = std::get<AnyMap>(GetField(*table->second, RecordsOf(table->second->type())));
            row = rows.Find(ValueOfKey(key));
        }
        if (!row.index()) throw FieldError("there is no " + addition.table + " " + addition.key);
        SetFields(*std::get<Ref<Record>>(row), addition);
    }

    void SetFields(Record& row, const WrittenRow& written) const {
        for (auto& [name, text] : written.fields) {
            const Field& field = FieldOf(row, name);
            if (&field == &row.type().fields[0]) throw FieldError(name + " is the key, which begins the row");
            // A field can be set once per row, so two additions can't both give it, whatever their
            // order.
            if (ShouldEncode(row, field))
                throw FieldError(written.table + " " + written.key + " has its " + name + " already");
            SetField(row, field, WholeValue(text, field, TableReferredTo(written.table, field)));
        }
    }

    void AddTexts(const RecordType& type, const Key& key, const WrittenRow& written) {
        const std::string first = RecordsOf(type).record->fields[1].name;
        // If the first field after the key is ExtName, that text is required. In other tables, one
        // text of any field is enough.
        const bool isNameless = first == "ExtName" && !written.texts.contains(first);
        if (written.texts.empty() || isNameless)
            throw FieldError(written.table + " " + written.key + " lacks its texts, such as " + first);
        for (size_t language = 0; language < TextLanguages.size(); ++language) {
            auto row = Append(TextLanguages[language] + ("/" + written.table) + ".l10n.bytes", type, key);
            // The same index selects the language and its translation, so each text must have an
            // entry for every language.
            for (auto& [name, translations] : written.texts) SetField(*row, name, translations[language]);
        }
    }

    std::map<std::pair<std::string, std::string>, std::vector<int64_t>> idsByName_; // keyed by table and Name
    std::map<std::string, std::map<Key, const WrittenRow*>> rows_;                  // keyed by table
    std::vector<const WrittenRow*> additions_;
    std::map<std::string, Ref<Record>> files_;
};
}

std::map<std::string, Ref<Record>> MakeTables(const std::vector<WrittenRow>& rows) { return TableMaker(rows).Make(); }
