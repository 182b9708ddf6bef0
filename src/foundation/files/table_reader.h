// The game's data tables come from files, one each, named after their type: Blueprints/BingoMission.bytes, and their texts
// in the folder of a language: Blueprints/zh_s/BingoMission.l10n.bytes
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
// By the name within Orvo.Blueprint: "BingoMissionTable", "L10N.BingoMissionTable". Throws when there is no such table.
TableFile FileOfTable(const std::string& name, const std::string& folder = "");
TableFile FileOfTable(const RecordType& table, const std::string& folder = "");

// Where files come from: each throws when there is none.
using ResourceReader = Fn<std::string(std::string path)>;
std::string EngineBinaryResourceInApp(std::string path); // what the program brings along
inline std::string EngineTextResource(std::string path) { return EngineBinaryResourceInApp(std::move(path)); }
std::string FileResource(std::string path);
// Tables that came one by one since the bundle was made lie in a folder of their own, and go first.
ResourceReader EngineBinaryResourceInAssetBundle(
    Ref<AssetBundle> bundle, std::vector<std::string> patches, std::string patchFolder);

// All of them, or none: the first that is missing or broken is named in the log and in what is thrown, and the game goes
// on with the tables that it had.
void LoadTables(const std::vector<TableFile>& files, ResourceReader read);
Ref<Record> LoadTable(const TableFile& file, ResourceReader read); // read, but not put to use
template<class T> Ref<T> LoadTableByAttribute(const std::string& folder, ResourceReader read) {
    return As<T>(LoadTable(FileOfTable(New<T>()->type(), folder), read));
}
