#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

// A player's picture above a thing in the field.
struct UIPropProfile : Component { // TODO the picture
    Ref<Orvo::AvatarBaseInfo> avatar;
    Ptr<SceneObject> target;
    float height = 0;
    void Show(Ref<Orvo::AvatarBaseInfo> a, Ptr<SceneObject> t, float h) {
        avatar = a;
        target = t;
        height = h;
    }
};
