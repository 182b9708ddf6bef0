#pragma once
#include "protocol/names.h"
#include <map>

// What the player allows others to do, as he chooses it on the settings screen. The server keeps it, and hears of it when
// the screen closes.
class PreferenceChoices final : public Obj {
public:
    using Type = Blueprint::AvatarPreferenceType;

    bool Get(Type type) const; // as he has chosen, or else as the server knows it
    void Set(Type type, bool value) { changed[type] = value; }
    void SetAll(bool value); // except private chats, which are no notification
    void Send();             // what differs from what the server knows

private:
    std::map<Type, bool> changed;
};
