#pragma once
#include "engine/ui/element.h"

// The settings' page of who the player is here, and where he finds help.
class SupportView final : public Component {
public:
    void ResetContactView();

    void OnClickCopy(); // the player's ID, for others
    void OnClickCoupon();
    void OnClickFAQ();
    void OnClickCSInquire(); // the help desk
    void OnClickSNS(Ptr<SceneObject> link);
    void OnClickFacebookUrl();
    void OnClickPrivacy();
    void OnClickTerms();

    void Update() override;

private:
    void UpdateHelpshiftNewIcon();
    void UpdateCommunityIcon();

    int hsUnreadCount = 0; // as it is shown
    Child<TextLabel> version{"UserInfo/Version"}, id{"UserInfo/ID"}, shardName{"UserInfo/ShardName"},
        userID{"UserInfo/UserID"};
    Child<SceneObject> coupon{"Support/Coupon"}, newAnswer{"Support/CSInquire/New"}, community{"Community"};
    Child<SceneObject> page{"Info/Page"}, policy{"Info/Policy"}, terms{"Info/Terms"};
};
