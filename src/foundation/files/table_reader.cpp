#include "foundation/files/table_reader.h"
#include "engine/assets/assets.h"
#include "foundation/files/file_util.h"
#include "foundation/files/thrift_serializer.h"
#include "foundation/log/debug.h"
#include <algorithm>
#include <stdexcept>

static std::string Needed(std::optional<std::string> bytes, const std::string& otherwise) {
    if (!bytes) throw std::runtime_error(otherwise);
    return std::move(*bytes);
}

static std::string Without(std::string text, std::string_view word) {
    for (size_t at; (at = text.find(word)) != text.npos;) text.erase(at, word.size());
    return text;
}

TableFile FileOfTable(const std::string& name, const std::string& folder) {
    auto* table = FindRecord("Orvo.Blueprint." + name);
    if (!table || !table->use) throw std::runtime_error("there is no table " + name);
    return FileOfTable(*table, folder);
}

TableFile FileOfTable(const RecordType& table, const std::string& folder) {
    bool hasTexts = std::string_view(table.name).find(".L10N.") != std::string_view::npos;
    std::string file = Without(std::string(table.ShortName()), "Table") + (hasTexts ? ".l10n.bytes" : ".bytes");
    return {&table, folder.empty() ? file : folder + "/" + file};
}

std::string EngineBinaryResourceInApp(std::string path) {
    return Needed(Assets::Read(FileUtil::FormatPath(path)), "Cannot load. fileame=" + path);
}

std::string FileResource(std::string path) {
    return Needed(FileUtil::GetFileBuffer(path), "Cannot load. fileame=" + path);
}

ResourceReader EngineBinaryResourceInAssetBundle(
    Ref<AssetBundle> bundle, std::vector<std::string> patches, std::string patchFolder) {
    return [=](std::string given) {
        std::string path = FileUtil::FormatPath(given), patch = Without(path, "Blueprints/");
        if (std::ranges::count(patches, patch)) {
            std::string file = patchFolder + "/" + patch;
            return Needed(FileUtil::GetFileBuffer(file), "load blueprints is null : " + file);
        }
        auto asset = bundle->Load<TextAsset>(path);
        if (!asset || asset->text.empty()) throw std::runtime_error("load in blueprints is null : " + path);
        return asset->text;
    };
}

Ref<Record> LoadTable(const TableFile& file, ResourceReader read) {
    try {
        std::string bytes = read(file.path);
        std::string_view stream = bytes;
        return ProtocolSerializerFactory::Create().Deserialize(*file.table, stream);
    } catch (const std::exception& e) {
        Debug::LogError("\t| LoadTable<T>: failed! filename=" + file.path);
        throw std::runtime_error(file.path + ": " + e.what());
    }
}

void LoadTables(const std::vector<TableFile>& files, ResourceReader read) {
    std::vector<Ref<Record>> tables;
    for (auto& file : files) tables.push_back(LoadTable(file, read));
    for (auto& table : tables) table->type().use(*table);
}
