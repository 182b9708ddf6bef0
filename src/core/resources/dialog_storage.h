#pragma once
#include "core/game/manager_base.h"
#include "engine/object/date_time.h"
#include "scripting/dialog/dialog_resource.h"

// The dialogue scripts of the game's data, Dialogs/NAME.xml, each read once. Whoever changes the language resets it.
class DialogStorage final : public ManagerBase<DialogStorage, Zavivuvev::DialogStorage> {
public:
    bool IsLoaded() const { return loaded; } // LoadAll has been called; a Reset doesn't change that
    TimeSpan LoadAll();                      // gives the time that it took. The first failure ends it, in the log
    Ref<Zavivuvev::DialogResource> Load(const std::string& key); // null: no such file. Throws as LoadFromString does

private:
    bool loaded = false;
};
