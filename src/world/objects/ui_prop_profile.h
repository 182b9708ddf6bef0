#pragma once
#include "protocol/names.h"
#include "world/effects/touchable_fx.h"

class MeshRenderer;

// The portrait of a player above something that they have helped with or bought. A touch opens that player's profile.
// The portrait is hidden if it is outdoors and the local player indoors, or vice versa. It is also hidden in bird's-eye
// view, in photos, and when the camera is close.
class UIPropProfile final : public TouchableFX {
public:
    Ptr<MeshRenderer> profile;

    // The portrait follows `followed`, at that height above it and shifted by `width` along x. isWait shows the "done"
    // mark, and isDoing the "in progress" mark.
    void SetData(Ref<Orvo::AvatarBaseInfo> who, Ptr<SceneObject> followed, float height, bool outdoor, float width,
        bool isWait, bool isDoing);
    void SetData(Ref<Orvo::AvatarBaseInfo> who, Ptr<SceneObject> followed, bool outdoor, bool isWait, bool isDoing) {
        SetData(who, followed, 0, outdoor, 0, isWait, isDoing);
    }
    Ref<Orvo::AvatarBaseInfo> Helper() const { return helper; }

    void OnClick() override;
    void AfterUpdate() override;

private:
    Child<SceneObject> drt{"DRT"}, doneMark{"DRT/m/mm_Done"}, doingMark{"DRT/m/mm_Ing"};
    Ref<Orvo::AvatarBaseInfo> helper;
    Ptr<SceneObject> target;
    bool isOutdoor = true;
};
