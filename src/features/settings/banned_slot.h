#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

// A row in the settings' list of blocked players. Its template is the BannedPlayer piece in assets/templates.
class BannedSlot final : public Component {
public:
    void SetData(Ref<Orvo::BlockAvatar> avatarInfo);
    void OnClickRemove(); // unblocks the player; the settings then remove the row

private:
    int64_t avatarID = 0;
    Child<TextLabel> nickname{"Label"};
    Child<SceneObject> remove{"Remove"};
};
