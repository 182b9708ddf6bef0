#pragma once
#include "core/locale/language.h"
#include "engine/object/per_game.h"
#include <map>
#include <string>

// The texts that are part of the application, so that they can be shown before the game's data has been loaded:
// assets/texts/app/ and assets/texts/system/.
class AppBlueprintStorage final : public Obj {
public:
    static AppBlueprintStorage& Instance() { return *instance; }
    bool IsLoaded() const { return loaded; }
    void Load(); // loads the texts in all languages
    void Reset() { loaded = false; }

    // These return the text in the player's language. If there is none, they return the default or, if that is empty,
    // the key. Before Load, they return the default, or an empty string.
    std::string GetSystemString(const std::string& id) const; // for the names of SystemResultCode and a few other keys
    std::string GetUIString(const std::string& id, const std::string& defaultString = "") const;
    bool HasUIString(const std::string& id) const; // before Load, true for every ID

private:
    using Texts = std::map<std::string, std::string>;
    struct Tables {
        Texts AppUIString, SystemString;
    };

    static inline PerGame<AppBlueprintStorage> instance;
    const Tables& TablesInPlayersLanguage() const;
    std::map<Language, Tables> L10N;
    bool loaded = false;
};
