#include "foundation/files/shipped_settings.h"
#include "engine/app/application.h"
#include "engine/app/log.h"
#include "engine/assets/assets.h"
#include "engine/assets/files.h"

static IniFile Read(const std::string& name, std::optional<std::string> text) {
    IniFile file;
    try {
        if (text) file.InitFormString(*text);
    } catch (const std::exception& e) { // for an invalid line; the others have been read
        Log::Error(name + ": " + e.what());
    }
    return file;
}

ShippedSettings::ShippedSettings(const std::string& file)
    : shipped(Read(file, Assets::Read(file))), own(Read(file, ReadFile(Application::DataFolder() + "/" + file))) {}

std::string ShippedSettings::Get(const std::string& section, const std::string& key) const {
    return own.GetDefault(section, key, shipped.GetDefault(section, key, ""));
}
