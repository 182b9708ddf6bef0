// Each of the game's data tables has a file, named after its type: Blueprints/BingoMission.bytes. The table's texts are
// in a language's folder: Blueprints/zh_s/BingoMission.l10n.bytes
//   LoadTables({FileOfTable("BingoMissionTable", "Blueprints"), ...}, EngineBinaryResourceInApp);
#pragma once
#include "engine/object/fn.h"
#include "protocol/record.h"
#include <vector>

class AssetBundle;

struct TableFile {
    const RecordType* table;
    std::string path;
};
// Returns a table's file by its name in Orvo.Blueprint, such as "L10N.BingoMissionTable". Throws if it is unknown.
TableFile FileOfTable(const std::string& name, const std::string& folder = "");
TableFile FileOfTable(const RecordType& table, const std::string& folder = "");

// Returns a file's content. Throws if there is no such file.
using ResourceReader = Fn<std::string(std::string path)>;
std::string EngineBinaryResourceInApp(std::string path); // reads from the game's own assets
inline std::string EngineTextResource(std::string path) { return EngineBinaryResourceInApp(std::move(path)); }
std::string FileResource(std::string path);
// `patches` are the files that have been updated since the bundle was made. They are read from `patchFolder` instead.
ResourceReader EngineBinaryResourceInAssetBundle(
    Ref<AssetBundle> bundle, std::vector<std::string> patches, std::string patchFolder);

// Loads all tables, or none if one is missing or broken. In that case, logs and throws an error that names it, and the
// game keeps its current tables.
void LoadTables(const std::vector<TableFile>& files, ResourceReader read);
Ref<Record> LoadTable(const TableFile& file, ResourceReader read); // the game doesn't use the returned table yet
template<class T> Ref<T> LoadTableByAttribute(const std::string& folder, ResourceReader read) {
    return As<T>(LoadTable(FileOfTable(New<T>()->type(), folder), read));
}
