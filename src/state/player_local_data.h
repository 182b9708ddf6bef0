#pragma once
#include "engine/app/preferences.h"
#include "engine/object/date_time.h"
#include "engine/object/enum_type.h"
#include "engine/object/obj.h"
#include <concepts>
#include <map>

// What the game remembers on this device:
//   DataManager::Instance().Local->Get(PlayerLocalData::Key::Setting_Music, true)
struct PlayerLocalData final : Obj { // TODO the other keys and kinds of values
    NESTED_ENUM(Key, Setting_PersistentLogging = 34, Setting_PersistentLoggingPerUser = 35, Setting_Locale = 40,
        PushReward_ID = 62, PushReward_Last_ID = 63)

    bool Get(Key key, bool otherwise) const { return Preferences::GetInt(Name(key), otherwise) > 0; }
    std::string Get(Key key, const char* otherwise) const { return Preferences::GetText(Name(key), otherwise); }
    void Set(Key key, std::same_as<bool> auto value) { Preferences::SetInt(Name(key), value); }
    void Set(Key key, const std::string& value) { Preferences::SetText(Name(key), value); }
    void DeleteUserData() {} // TODO

    std::map<int64_t, DateTime> Notice_Mail_Data; // opened notices, with their end
};
