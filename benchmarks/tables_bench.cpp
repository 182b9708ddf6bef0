/*
 * Measures how long the game's tables take to load from a packed bundle. It generates 50,000 rows
 * in all, spread over the tables that the storage lists, encodes each table to a file and packs
 * the folder. Rows are built from the record types' field descriptions, so a new field or table is
 * included without a change here. Only opening the bundle and loading it are timed.
 */
#include "bench.h"
#include "engine/assets/asset_bundle.h"
#include "engine/assets/new_file.h"
#include "protocol/field_value.h"
#include "state/tables/blueprint_storage.h"
#include "temporary_folder.h"

namespace {
// Returns a row with a value in every field, except for maps and deeply nested records.
Ref<Record> Row(const RecordType& type, int number, int depth = 0) {
    auto row = type.New();
    for (const Field* f = type.fields; f->kind != Kind::Stop; ++f) {
        auto value = [&](Kind kind) -> FieldValue {
            if (kind == Kind::String) return "a text of the game " + std::to_string(number);
            // Records are filled down to two levels below the row, and deeper ones stay null. This
            // also ends the recursion for types that contain themselves.
            if (kind == Kind::Record) return depth < 2 ? Row(*f->record, number, depth + 1) : nullptr;
            if (kind == Kind::Boolean) return true;
            if (kind == Kind::Float || kind == Kind::Double) return number / 2.0;
            // The smaller kinds get 1 to 100, which fits into 8 bits. Row 250 has 252250 in its
            // wide fields and 51 in the others.
            return int64_t(kind == Kind::I32 || kind == Kind::I64 ? number * 1009 : number % 100 + 1);
        };
        if (f->kind == Kind::List) {
            AnyList list(*f);
            for (int i = 0; i < 3; ++i) list.Add(value(f->item));
            SetField(*row, *f, list);
        } else if (f->kind != Kind::Map)
            SetField(*row, *f, value(f->kind));
    }
    return row;
}

// Expects the table's first field to be a map from a key to a row's record. Keys count from 1, as
// numbers or as texts, depending on the map's key type.
std::string FilledTable(const RecordType& type, int rows) {
    auto table = type.New();
    AnyMap records(type.fields[0]);
    for (int i = 1; i <= rows; ++i) {
        FieldValue key = int64_t(i);
        if (type.fields[0].key == Kind::String) key = std::to_string(i);
        records.Set(key, Row(*type.fields[0].record, i));
    }
    SetField(*table, type.fields[0], records);
    return Encode(*table);
}
}

BENCHMARK_OF(tables) { // how long it takes to load all tables when the game starts
    constexpr int rows = 50'000;
    auto files = BlueprintStorage::Files();
    TemporaryFolder folder;
    size_t bytes = 0;
    for (size_t i = 0; i < files.size(); ++i) {
        // Subtracting two running totals makes the shares add up to exactly 50,000 in spite of
        // rounding: three files would get 16666, 16667 and 16667 rows.
        auto content = FilledTable(*files[i].table, int(rows * (i + 1) / files.size() - rows * i / files.size()));
        bytes += content.size();
        folder.Write("content/" + files[i].path, content);
    }
    AssetBundle::Pack(folder / "content", folder / "data.fwrs");
    bench::Info(std::to_string(files.size()) + " tables with 50,000 rows in all", double(bytes) / 1e6, "MB");
    auto load = [&] {
        BlueprintStorage::Load(EngineBinaryResourceInAssetBundle(AssetBundle::Open(folder / "data.fwrs"), {}, ""));
    };
    bench::ReportAtMost("their first loading, from a packed bundle", bench::MicrosOnce(load) / 1000, 150, "ms");
    EndGame();
}
