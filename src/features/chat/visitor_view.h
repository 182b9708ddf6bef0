#pragma once
#include "engine/ui/element.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/portrait_view.h"

class AvatarData;

// Who is or was in the town since the player has come. The camera goes to who is there.
class VisitorView final : public Component {
public:
    void UpdateViews();
    void OnClickVisitor(Ptr<SceneObject> slot);

private:
    Child<ScrollGrid> grid{"List"};
};

class VisitorSlot final : public Component {
public:
    Ref<AvatarData> avatar;

    void UpdateData(Ref<AvatarData> visitor);
    void OnClickInfo();
    void SetIsNew(bool isNew);

private:
    Child<PortraitView> portrait{"User"};
    Child<TextLabel> userNameLabel{"Name"};
    Child<SceneObject> newMark{"New"};
};
