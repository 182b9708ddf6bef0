#pragma once
#include "protocol/names.h"
#include "world/effects/touchable_fx.h"

class MeshRenderer;

// The picture of another player above a thing that he has helped with or bought from. A touch opens his profile. It is
// hidden on the other side of the doors, from the bird's eye, in photos, and before a camera that has come close.
class UIPropProfile final : public TouchableFX {
public:
    Ptr<MeshRenderer> profile;

    // It follows `followed`, so much higher and so much further along x. The last two switch its small marks.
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
