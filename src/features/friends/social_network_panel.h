#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item_view.h"

// The panel after the last friend from the social network. Shows the next reward for having a certain number of such
// friends, and a button to invite more.
class SocialNetworkPanel final : public Component {
public:
    static void ForgetEarlierInvitations(); // keeps today's invitations

    void UpdateFBStatus(); // also hides the panel outside the player's own town
    void OnClickFBInvite();
    float Width() const;

private:
    Child<TItemView> reward{"Reward"};
    Child<TextLabel> title{"Title"}, buttonText{"Connect/Label"};
    Child<SpriteView> button{"Connect"};
    Child<SceneObject> messenger{"FBMessenger"}; // opens the messenger bot; only visible during a campaign
};
