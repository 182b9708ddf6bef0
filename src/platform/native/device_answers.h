#pragma once
#include "engine/object/fn.h"
#include "engine/object/per_game.h"
#include "foundation/files/shipped_settings.h"
#include "foundation/text/format.h"

// What a phone and its services would return. On a desktop, assets/device.ini defines it.
//   if (DeviceAnswers->Allows("storage")) ...
struct DeviceAnswerSettings final : Obj {
    std::string Get(const std::string& section, const std::string& key) const { return file.Get(section, key); }
    std::string Get(const std::string& section, const std::string& key, const std::string& otherwise) const {
        std::string value = Get(section, key);
        return value.empty() ? otherwise : value;
    }
    bool Allows(const std::string& permission) const { return Get("permissions", permission) == "1"; }
    std::string Failure(const std::string& call) const { return Get("failures", call); } // empty: the call works
    void Set(const std::string& section, const std::string& key, std::string value) { file.Set(section, key, value); }

    Action<std::string, std::string> onCall; // for tests: receives the reported calls and their arguments
    template<class... A> void ReportCall(std::string call, const A&... arguments) const {
        if (!onCall) return;
        std::string text;
        ((text += (text.empty() ? "" : " ") + Format("{0}", arguments)), ...);
        onCall(std::move(call), std::move(text));
    }

private:
    ShippedSettings file{"device.ini"};
};
inline PerGame<DeviceAnswerSettings> DeviceAnswers;
