/*
 * A pop-up with a grid of slots, one for each applicant. The widget fills the grid again on every
 * update, so a slot can pass from one applicant to another.
 */
#pragma once
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// The requests to join the player's guild, which its officers accept or reject.
class GuildMemberManageWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Member Manage Widget";
    void UpdateRequestsOrClose();

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override { UpdateRequestsOrClose(); }

private:
    Child<ScrollGrid> list{"Child/List"};
};

// One request to join.
class GuildMemberManageSlot final : public Component {
public:
    void Show(Ref<Orvo::GuildMember> applicant);
    void OnClickInfo();
    void OnClickAccept();
    void OnClickDeny();

private:
    // The applicant shown now, whom the three click handlers act on. It is 0 until the first Show.
    int64_t memberID = 0;
    Child<PortraitView> portrait{"User"};
    Child<TextLabel> userName{"Name"};
    Child<SceneObject> accept{"Accept"}, deny{"Deny"};
};
