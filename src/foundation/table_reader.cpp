#include "foundation/table_reader.h"
#include "engine/assets/assets.h"
#include "engine/assets/files.h"
#include "foundation/debug.h"
#include <algorithm>
#include <stdexcept>

namespace {
bool HoldsTexts(const RecordType& table) {
    return std::string_view(table.name).find(".L10N.") != std::string_view::npos;
}

std::vector<TableFile> Files(const std::string& folder, bool texts) {
    std::vector<TableFile> files;
    for (auto* type : AllRecords())
        if (type->use && HoldsTexts(*type) == texts) files.push_back({type, folder + "/" + TableFileName(*type)});
    return files;
}

[[noreturn]] void Missing(const std::string& path) { throw std::runtime_error("there is no " + path); }
}

std::string TableFileName(const RecordType& table) {
    std::string name(table.ShortName());
    for (size_t at; (at = name.find("Table")) != name.npos;) name.erase(at, 5);
    return name + (HoldsTexts(table) ? ".l10n.bytes" : ".bytes");
}

std::vector<TableFile> TableFiles(const std::string& folder) { return Files(folder, false); }

std::vector<TableFile> TextTableFiles(const std::string& folder, const std::string& language) {
    return Files(folder + "/" + language, true);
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
        if (!Decode(rest, *table)) throw std::runtime_error(file.path + " is damaged");
        return table;
    } catch (const std::exception& e) {
        Debug::LogError("\t| LoadTable: failed! filename=" + file.path + ": " + e.what());
        throw;
    }
}

void LoadTables(const std::vector<TableFile>& files, ResourceReader read) {
    std::vector<Ref<Record>> tables;
    for (auto& file : files) tables.push_back(LoadTable(file, read));
    for (auto& table : tables) table->type().use(*table);
}
