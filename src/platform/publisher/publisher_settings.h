// The settings that a build for phones passes to the publisher's two SDKs. Each has its own section in
// assets/deployment.ini.
//   std::string id = ZentroSettings->Get("zentroGameId");
#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/per_game.h"
#include "foundation/files/shipped_settings.h"

class SdkSettings : public Obj {
public:
    std::string Get(const std::string& key) const { return file.Get(section, key); }
    bool IsOn(const std::string& key) const { return Get(key) == "1"; }
    void Set(const std::string& key, std::string value) { file.Set(section, key, std::move(value)); }

protected:
    explicit SdkSettings(const char* section) : section(section) {}

private:
    const char* section;
    ShippedSettings file{"deployment.ini"};
};

struct KoruOneSdkSettings final : SdkSettings {
    KoruOneSdkSettings() : SdkSettings("SettingsMenu") {}
};
inline PerGame<KoruOneSdkSettings> SettingsMenu;

struct ZentroSdkSettings final : SdkSettings {
    ZentroSdkSettings() : SdkSettings("ZentroSettings") {}
};
inline PerGame<ZentroSdkSettings> ZentroSettings;

// The result of checking one of the publisher's settings.
struct FieldStatus {
    NESTED_ENUM(StatusType, OK, MissingField, InvalidField)
    StatusType Status = StatusType::OK;
    std::string Message;
    bool HasError() const { return Status != StatusType::OK; }
};
