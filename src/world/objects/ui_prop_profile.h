#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

// A player's picture above a thing in the field.
struct UIPropProfile : Component { // TODO the picture
    Ref<Orvo::AvatarBaseInfo> avatar;
    Ptr<SceneObject> target;
    float height = 0;
    void SetData(Ref<Orvo::AvatarBaseInfo> a, Ptr<SceneObject> t, float h, bool /*isOutdoor*/, float /*width*/,
        bool /*isWait*/, bool /*isDoing*/) {
        avatar = a;
        target = t;
        height = h;
    }
};
