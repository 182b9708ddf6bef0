#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/t_item_view.h"

// Behind the friends from the social network: the next reward for having so many of them, and the way to more.
class SocialNetworkPanel final : public Component {
public:
    static void ForgetEarlierInvitations(); // those of other days

    void UpdateFBStatus(); // shown only in the player's own town
    void OnClickFBInvite();
    float Width() const;

private:
    Child<TItemView> reward{"Reward"};
    Child<TextLabel> title{"Title"}, buttonText{"Connect/Label"};
    Child<SpriteView> button{"Connect"};
    Child<SceneObject> messenger{"FBMessenger"}; // the way to its bot, while there is a campaign
};
