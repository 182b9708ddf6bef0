#pragma once
#include "core/locale/language.h"
#include "engine/object/per_game.h"
#include <map>
#include <string>

// The texts that the application brings along, for what is shown before the game's data is there:
// assets/texts/app/ and assets/texts/system/.
class AppBlueprintStorage final : public Obj {
public:
    static AppBlueprintStorage& Instance() { return *instance; }
    bool IsLoaded() const { return loaded; }
    void Load(); // in all languages that have texts
    void Reset() { loaded = false; }

    // In the player's language; the key itself when there is none, and nothing before Load.
    std::string GetSystemString(const std::string& id) const; // by the names of SystemResultCode, and a few keys more
    std::string GetUIString(const std::string& id, const std::string& defaultString = "") const;
    bool HasUIString(const std::string& id) const; // also true as long as nobody can know

private:
    using Texts = std::map<std::string, std::string>;
    struct Tables {
        Texts AppUIString, SystemString;
    };

    static inline PerGame<AppBlueprintStorage> instance;
    const Tables& InPlayersLanguage() const;
    std::map<Language, Tables> L10N;
    bool loaded = false;
};
