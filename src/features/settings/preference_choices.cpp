/*
 * Keeps the player's edits in a map of their own, laid over the preferences in the avatar's data.
 * Reads see an edit at once, while the saved values stay as they were. Sending empties the map and
 * passes on only real differences.
 */
#include "features/settings/preference_choices.h"
#include "protocol/avatar.h"
#include "requests/avatar/profile_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"

static std::map<PreferenceChoices::Type, bool>& SavedPreferences() {
    return DataManager::Instance().MyAvatar->AvatarPreferences;
}

bool PreferenceChoices::Get(Type type) const {
    if (auto chosen = changed.find(type); chosen != changed.end()) return chosen->second;
    auto saved = SavedPreferences().find(type);
    // A type that is missing from the saved map counts as off.
    return saved != SavedPreferences().end() && saved->second;
}

void PreferenceChoices::SetAllNotifications(bool value) {
    // Goes through the saved types, so a type that isn't among them gets no entry.
    for (auto& [type, saved] : SavedPreferences())
        if (type != Type::OneToOneChatPropose) Set(type, value);
}

void PreferenceChoices::Send() {
    List<Ref<Orvo::AvatarPreference>> preferences = New<List<Ref<Orvo::AvatarPreference>>>();
    // The map is emptied first, so a second call, such as on losing the focus and then closing,
    // doesn't send the same changes again.
    for (auto& [type, value] : std::exchange(changed, {})) {
        auto saved = SavedPreferences().find(type);
        // Switching an option on and off again leaves an entry that equals the saved value, which
        // needs no request.
        if (saved != SavedPreferences().end() && saved->second == value) continue;
        auto preference = New<Orvo::AvatarPreference>();
        preference->Type = type;
        preference->Active = value;
        preferences.push_back(preference);
    }
    if (!preferences.empty()) NetworkHelper::SendAvatarPreferenceUpdate(preferences);
}
