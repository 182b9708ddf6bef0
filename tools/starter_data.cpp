// Creates the data that a client starts with, from the readable sources in services/data/:
//   *.rows             rows of the game's tables, with a file per subject; rows/row_file.h describes the format
//   KivScript/         scripts, which are stored beside the tables
//   any other folder   is copied to the bundle of the game's data; a record's .json file becomes a .bytes file
// The text of the screens comes from ASSETS/texts/game/, and so does the number of tips shown while travelling. The
// cells of the towns come from the plans in ASSETS/maps/.
// usage: make_starter_data SOURCES ASSETS FOLDER
//   FOLDER/package/    is part of the application: the list of bundles, and the compressed bundles
//   FOLDER/download/   is what the asset service offers: the same, without this compression
//   FOLDER/update/     is a newer version of the game's data, which it can offer instead
#include "engine/assets/asset_bundle.h"
#include "engine/assets/files.h"
#include "engine/assets/lz4.h"
#include "engine/assets/new_file.h"
#include "engine/assets/settings_file.h"
#include "engine/assets/text_table.h"
#include "engine/device/digest.h"
#include "protocol/json.h"
#include "protocol/text.h"
#include "protocol/town.h"
#include "tools/rows/tables.h"
#include "world/terrain/map_plan.h"
#include <cstdio>
#include <filesystem>
#include <nlohmann/json.hpp>

namespace fs = std::filesystem;
using nlohmann::json;

namespace {
// ---- maps
void MakeMaps(const fs::path& plans, const fs::path& target) {
    for (auto& file : FilesBelow(plans)) {
        MapFiles map = MapPlan(ParseSettings(ReadFile(plans / file).value(), "maps/" + file)).Files();
        std::string name = target / fs::path(file).stem();
        WriteFile(name + ".Mat.bytes", Encode(*map.materials));
        WriteFile(name + ".Walkable.bytes", Encode(*map.walkable));
        WriteFile(name + ".Estate.bytes", Encode(*map.estate));
        WriteFile(name + ".Estate2.bytes", Encode(*map.estate2));
        WriteFile(name + ".Droppable.bytes", Encode(*map.droppable));
    }
}

// ---- tables
// "Orvo.Blueprint.L10N.StuffTable" is in "Blueprints/en/Stuff.l10n.bytes", and likewise for every other language.
void MakeEmptyTables(const fs::path& target) { // the game needs every table, even those without rows
    for (const RecordType* type : AllRecords()) {
        std::string_view full = type->name, name = type->ShortName();
        if (!full.starts_with("Orvo.Blueprint.") || !name.ends_with("Table")) continue;
        std::string file(name.substr(0, name.size() - 5));
        std::string_view empty("\x1b\0\0", 3); // a map without entries, because the game iterates over some of them
        if (full.find(".L10N.") == full.npos)
            WriteFile(target / (file + ".bytes"), empty);
        else
            for (const char* language : TextLanguages) WriteFile(target / language / (file + ".l10n.bytes"), empty);
    }
}

void MakeFilledTables(const fs::path& sources, const fs::path& target) {
    std::vector<WrittenRow> rows;
    for (auto& file : FilesBelow(sources))
        if (file.ends_with(".rows"))
            for (auto& row : ReadRowFile(ReadFile(sources / file).value(), sources / file)) rows.push_back(row);
    for (auto& [file, table] : MakeTables(rows)) WriteFile(target / file, Encode(*table));
}

void MakeUIStrings(const TextsByKey& texts, const fs::path& target) { // `target` is like "Blueprints/en"
    auto table = New<Blueprint::L10N::UIStringTable>();
    table->Records = New<Map<std::string, Ref<Blueprint::L10N::UIString>>>();
    for (auto& [id, text] : texts) {
        auto row = New<Blueprint::L10N::UIString>();
        row->T = text;
        table->Records.insert_or_assign(id, row);
    }
    WriteFile(target / "UIString.l10n.bytes", Encode(*table));
}

// ---- bundles and their lists
json PackAll(const fs::path& content, const fs::path& folder, const std::string& path) { // returns the list
    json list{{"Path", path}};
    fs::create_directories(folder / path);
    for (auto& bundle : fs::directory_iterator(content)) {
        std::string name = bundle.path().filename().string() + ".fwrs", file = folder / path / name;
        AssetBundle::Pack(bundle.path(), file);
        std::string bytes = ReadFile(file).value();
        list["AssetBundles"][name] = {{"hash", ToHex(Xxh128(bytes))}, {"crc", 0}, {"size", bytes.size()}};
    }
    WriteFile(folder / "MetaV0003.json", list.dump(1));
    return list;
}

// Compresses the bundles for the application.
void PackAgain(const fs::path& from, const fs::path& to, json list) {
    std::string path = list["Path"];
    for (auto& [name, bundle] : list["AssetBundles"].items()) {
        bundle["ota_hash"] = bundle["hash"];
        WriteFile(to / path / name, PackLz4(ReadFile(from / path / name).value()));
    }
    WriteFile(to / "MetaV0003.json", list.dump(1));
}

const fs::path tables = "blueprint_data/Assets/Abs/BlueprintData/Blueprints", data = "game_data/Assets/Abs/GameData",
               pictures = "gui_tex/Assets/Abs/GUITex";

void MakeTips(const TextsByKey& texts, const fs::path& target) { // numbered from 1
    int last = 0;
    while (texts.contains("tip_title_" + std::to_string(last + 1))) ++last;
    WriteFile(target / "tips.txt", json{{"MaxImageNumber", std::to_string(last)}}.dump());
}

void MakeContent(const fs::path& file, const fs::path& sources, const fs::path& content) {
    if (file.extension() == ".rows") return;
    std::string text = ReadFile(sources / file).value();
    fs::path target = content / (*file.begin() == "KivScript" ? tables : data) / file;
    std::string bare = fs::path(target).replace_extension();
    if (file.extension() == ".json")
        WriteFile(bare + ".bytes", Encode(*FromJson(text)));
    else
        WriteFile(target, text);
}

void Make(const fs::path& sources, const fs::path& assets, const fs::path& folder) {
    fs::path content = folder / "content";
    fs::remove_all(folder);
    MakeEmptyTables(content / tables);
    MakeFilledTables(sources, content / tables);
    for (auto& [language, own] : ReadTextTable(assets / "texts/game")) {
        MakeUIStrings(own, content / tables / language);
        MakeTips(own, content / pictures / "Tip"); // writes the same file for each language
    }
    MakeMaps(assets / "maps", content / data / "Maps");
    for (auto& file : FilesBelow(sources)) try {
            MakeContent(file, sources, content);
        } catch (const std::exception& e) {
            throw std::runtime_error(file + ": " + e.what());
        }
    json list = PackAll(content, folder / "download/A3", "v1");
    PackAgain(folder / "download/A3", folder / "package/A3", list);
    // There are no patches.
    WriteFile(folder / "package/Blueprints/Blueprints.json", R"({"Path":"","Compress":false,"Files":{}})");
    WriteFile(content / data / "News.txt", "The second version.\n");
    PackAll(content, folder / "update/A3", "v2");
    fs::remove_all(content);
    std::error_code unsupported;          // by some file systems
    for (auto& file : FilesBelow(folder)) // so that other users can play in the same folder
        fs::permissions(
            folder / file, fs::perms::group_read | fs::perms::others_read, fs::perm_options::add, unsupported);
}
}

int main(int count, char** words) try {
    if (count != 4) throw std::runtime_error("usage: make_starter_data SOURCES ASSETS FOLDER");
    Make(words[1], words[2], words[3]);
} catch (const std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
