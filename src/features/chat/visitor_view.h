#pragma once
#include "engine/ui/element.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/tooltips/guiding_tooltips.h"

class AvatarData;

// Lists everybody whom the player has met in this town since logging in. A tap moves the camera to a visitor whose
// character is visible. If it isn't, for example because the visitor has left, the town's owner can trade with them.
class VisitorView final : public Component {
public:
    void UpdateViews();
    void OnClickVisitor(Ptr<SceneObject> slot);

private:
    void ShowTradeTooltip(Ptr<SceneObject> slot);

    Child<ScrollGrid> grid{"List"};
    Child<TooltipShowMe> tooltipVisitor{"Trade"};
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
