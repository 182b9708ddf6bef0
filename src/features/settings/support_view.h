#pragma once
#include "engine/ui/element.h"

// The settings page with the player's ID and the ways to get help.
class SupportView final : public Component {
public:
    void ResetContactView();

    void OnClickCopy(); // copies the player's ID
    void OnClickCoupon();
    void OnClickFAQ();
    void OnClickCSInquire(); // opens the help desk; for now, tells the player that there is none
    void OnClickSNS(Ptr<SceneObject> link);
    void OnClickFacebookUrl();
    void OnClickPrivacy();
    void OnClickTerms();

    void Update() override;

private:
    void UpdateHelpshiftNewIcon();
    void UpdateCommunityIcon();

    int hsUnreadCount = 0; // the number of unread answers when the icon was last updated
    Child<TextLabel> version{"UserInfo/Version"}, id{"UserInfo/ID"}, shardName{"UserInfo/ShardName"},
        userID{"UserInfo/UserID"};
    Child<SceneObject> coupon{"Support/Coupon"}, newAnswer{"Support/CSInquire/New"}, community{"Community"};
    Child<SceneObject> page{"Info/Page"}, policy{"Info/Policy"}, terms{"Info/Terms"};
};
