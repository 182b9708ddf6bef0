#pragma once
#include "protocol/names.h"
#include <map>

// Collects the player's changes to the preferences that the server saves: notifications by kind, and private chats.
// The SettingWidget sends them.
class PreferenceChoices final : public Obj {
public:
    using Type = Blueprint::AvatarPreferenceType;

    bool Get(Type type) const; // the player's choice, otherwise the value that the server has saved
    void Set(Type type, bool value) { changed[type] = value; }
    void SetAllNotifications(bool value); // doesn't change private chats, which aren't notifications
    void Send();                          // sends the values that differ from the saved ones

private:
    std::map<Type, bool> changed;
};
