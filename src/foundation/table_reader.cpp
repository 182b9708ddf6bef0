/*
 * Finds a table's file from its record type, reads and decodes it, and puts the result into use.
 * The readers all take a path and return the bytes or throw, so LoadTable works the same with
 * assets, plain files and patched bundles.
 */
#include "foundation/table_reader.h"
#include "engine/assets/assets.h"
#include "engine/assets/files.h"
#include "foundation/debug.h"
#include <algorithm>
#include <stdexcept>

[[noreturn]] static void Missing(const std::string& path) { throw std::runtime_error("there is no " + path); }

TableFile FileOfTable(const std::string& name, const std::string& folder) {
    auto* table = FindRecord("Orvo.Blueprint." + name);
    if (!table || !table->use) Missing("table " + name);
    std::string file(table->ShortName());
    // Removes each "Table", so the short name ItemTable leads to Item.bytes.
    for (size_t at; (at = file.find("Table")) != file.npos;) file.erase(at, 5);
    return {table, folder + "/" + file + (name.starts_with("L10N.") ? ".l10n.bytes" : ".bytes")};
}

std::string FromAssets(std::string path) {
    auto bytes = Assets::Read(path);
    if (!bytes) Missing(path);
    return std::move(*bytes);
}

std::string FromFileSystem(std::string path) {
    auto bytes = ReadFile(path);
    if (!bytes) Missing(path);
    return std::move(*bytes);
}

ResourceReader FromBundle(Ref<AssetBundle> bundle, std::vector<std::string> patches, std::string patchFolder) {
    return [=](std::string path) {
        // The patch list names files without the leading Blueprints/, which has 11 characters. A
        // listed file is read from the patch folder instead of the bundle.
        std::string patch = path.substr(path.starts_with("Blueprints/") ? 11 : 0);
        if (std::ranges::count(patches, patch)) return FromFileSystem(patchFolder + "/" + patch);
        auto asset = bundle->Load<TextAsset>(path);
        if (!asset || asset->text.empty()) Missing(path);
        return asset->text;
    };
}

Ref<Record> LoadTable(const TableFile& file, ResourceReader read) {
    try {
        std::string bytes = read(file.path);
        std::string_view rest = bytes;
        auto table = file.table->New();
        std::string fault;
        if (!Decode(rest, *table, &fault)) throw std::runtime_error(file.path + ": " + fault);
        return table;
    } catch (const std::exception& e) {
        Debug::LogError("\t| LoadTable: failed! filename=" + file.path + ": " + e.what());
        throw;
    }
}

void LoadTables(const std::vector<TableFile>& files, ResourceReader read) {
    // Holds the decoded tables until all files have been read, so one that fails throws before any
    // table is put into use.
    std::vector<Ref<Record>> tables;
    for (auto& file : files) tables.push_back(LoadTable(file, read));
    for (auto& table : tables) table->type().use(*table);
}
