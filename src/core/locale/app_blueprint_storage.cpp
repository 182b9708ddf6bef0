/*
 * Reads the two text folders into one pair of tables per supported language and looks texts up in
 * the pair for the current Locale. The lookups test `loaded` first, since there may be no tables
 * before Load.
 */
#include "core/locale/app_blueprint_storage.h"
#include "core/locale/locale.h"
#include "engine/assets/assets.h"
#include "engine/assets/text_table.h"
#include "engine/object/guard.h"
#include "foundation/log/log_channels.h"

static TextTable ReadAppTexts(const char* folder) {
    TextTable table;
    Guard(folder, [&] { table = ReadTextTable(Assets::Path(folder)); }); // if this fails, the keys are shown
    return table;
}

void AppBlueprintStorage::Load() {
    // Set even if reading fails; the lookups then find empty tables and fall back as for a missing
    // text.
    loaded = true;
    auto app = ReadAppTexts("texts/app"), system = ReadAppTexts("texts/system");
    for (Language lang : Locale::SupportedLanguages) L10N[lang] = {app[Name(lang)], system[Name(lang)]};
}

const AppBlueprintStorage::Tables& AppBlueprintStorage::TablesInPlayersLanguage() const {
    // at() throws if the language has no tables. Load fills in the supported languages, and a
    // Locale's language is one of them.
    return L10N.at(Locale::Current()->GetLanguage());
}

std::string AppBlueprintStorage::GetSystemString(const std::string& id) const {
    if (!loaded) return "";
    std::string text = At(TablesInPlayersLanguage().SystemString, id);
    if (!text.empty()) return text;
    DCon::LogError("Undefined System String: " + id);
    return id;
}

std::string AppBlueprintStorage::GetUIString(const std::string& id, const std::string& defaultString) const {
    if (!loaded) return defaultString;
    std::string text = At(TablesInPlayersLanguage().AppUIString, id);
    if (text.empty()) text = defaultString;
    if (!text.empty()) return text;
    DCon::LogError("Undefined AppString: " + id);
    LogException("missing text", id.c_str());
    return id;
}

bool AppBlueprintStorage::HasUIString(const std::string& id) const {
    // A key with an empty text counts as present here, although GetUIString treats it as missing.
    return !loaded || TablesInPlayersLanguage().AppUIString.contains(id);
}
