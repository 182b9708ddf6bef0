#include "core/locale/app_blueprint_storage.h"
#include "core/locale/locale.h"
#include "engine/assets/assets.h"
#include "engine/object/guard.h"
#include "foundation/log/log_channels.h"
#include <sstream>

static std::map<std::string, std::string> ReadTexts(Language lang, const char* table) {
    std::string file = "AppBlueprints/" + Name(lang) + "/" + table + ".txt";
    std::map<std::string, std::string> texts;
    Guard(file.c_str(), [&] { // without it the keys are shown
        std::istringstream lines(Assets::Read(file).value());
        for (std::string ids, text; lines >> ids >> std::ws && std::getline(lines, text);) {
            std::istringstream each(ids);
            for (std::string id; std::getline(each, id, ',');) texts[id] = text;
        }
    });
    return texts;
}

void AppBlueprintStorage::Load() {
    loaded = true;
    for (Language lang : Locale::SupportedLanguages)
        L10N[lang] = {ReadTexts(lang, "AppUIString"), ReadTexts(lang, "SystemString")};
}

const AppBlueprintStorage::Tables& AppBlueprintStorage::InPlayersLanguage() const {
    return L10N.at(Locale::Current()->GetLanguage());
}

std::string AppBlueprintStorage::GetSystemString(const std::string& id) const {
    if (!loaded) return "";
    std::string text = At(InPlayersLanguage().SystemString, id);
    if (!text.empty()) return text;
    DCon::LogError("Undefined System String: " + id);
    return id;
}

std::string AppBlueprintStorage::GetUIString(const std::string& id, const std::string& defaultString) const {
    if (!loaded) return defaultString;
    std::string text = At(InPlayersLanguage().AppUIString, id);
    if (text.empty()) text = defaultString;
    if (!text.empty()) return text;
    DCon::LogError("Undefined AppString: " + id);
    return id;
}

bool AppBlueprintStorage::HasUIString(const std::string& id) const {
    return !loaded || InPlayersLanguage().AppUIString.contains(id);
}
