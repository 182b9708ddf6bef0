#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

// A row in the settings' list of blocked players, as in the piece BannedPlayer.
class BannedSlot final : public Component {
public:
    void SetData(Ref<Orvo::BlockAvatar> avatarInfo);
    void OnClickRemove(); // unblocks him; the settings then drop the row

private:
    int64_t avatarID = 0;
    Child<TextLabel> nickname{"Label"};
    Child<SceneObject> remove{"Remove"};
};
