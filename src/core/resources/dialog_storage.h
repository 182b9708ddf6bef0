#pragma once
#include "core/game/manager_base.h"
#include "engine/object/date_time.h"
#include "scripting/dialog/dialog_resource.h"

// The dialogue scripts of the game's data, Dialogs/NAME.xml, each read once. Call Reset when the language changes.
class DialogStorage final : public ManagerBase<DialogStorage, Zavivuvev::DialogStorage> {
public:
    bool IsLoaded() const { return loaded; } // true once LoadAll has been called, even after a Reset
    TimeSpan LoadAll();                      // returns how long it took; stops at the first failure, which is logged
    // Returns null if there is no such file. Throws if the script can't be parsed or has already been loaded.
    Ref<Zavivuvev::DialogResource> Load(const std::string& key);

private:
    bool loaded = false;
};
