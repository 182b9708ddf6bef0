#pragma once
#include "engine/rx/value.h"
#include "engine/ui/element.h"
#include "features/main_hud/locators/locator_widget.h"
#include "features/main_hud/locators/player_standing_view.h"
#include "ui/framework/layout/thing_bubble.h"
#include <optional>

// The name plate above another player's character, with his score while he plays in the town's contest or lemur game. While
// he is off the screen, his initial rides on its edge. A touch on his name is one on him.
class FriendLocatorWidget final : public LocatorWidget {
public:
    static constexpr char Id[] = "Friend Locator Widget";
    Value<bool> IsGuiMode; // he has a screen open
    Value<bool> IsInScreen;

    void AttachTo(Ptr<SceneObject> target) override; // while that has no character the plate is hidden
    void SetVisitorID(int64_t avatarID);             // whenever he is placed, which also ends IsGuiMode
    void UpdateNickname(std::string nickname);
    void ShowStanding(PlayerStanding now);
    std::optional<float> Top() const; // of what stands above his head, as a height of the UI; none while nothing does

    void Awake() override;
    void AfterUpdate() override;

private:
    void UpdateView();
    void UpdatePenaltyGrade(int32_t point);
    bool MayShow() const;
    Vec2 PointAboveHead() const;
    void LeaveHudFree(Vec2 point); // a name would go under its buttons

    Child<SceneObject> nickView{"DRT/nick"}, posView{"DRT/pos"}, guiView{"DRT/gui"}, protectMark{"DRT/nick/protect"};
    Child<PlayerStandingView> gameView{"DRT/game"};
    Child<TextLabel> nameLabel{"DRT/nick/name"}, initialLabel{"DRT/pos/abbr"};
    Child<TextLabel> playerLabel{"DRT/game/nickname"};
    Child<SpriteView> marker{"DRT/pos/icon"};
    Child<ThingBubble> nameTouch{"DRT/nick/touch"}, busyTouch{"DRT/gui/icon"};

    bool isAttached = false;
    int64_t visitorID = 0;
    PlayerStanding standing; // as shown
};
