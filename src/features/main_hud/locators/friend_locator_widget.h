#pragma once
#include "engine/rx/value.h"
#include "engine/ui/element.h"
#include "features/main_hud/locators/locator_widget.h"
#include "features/main_hud/locators/player_standing_view.h"
#include "ui/framework/layout/thing_bubble.h"
#include <optional>

// The name plate above another player's character, with their score while they are taking part in the town's contest or
// lemur game. While the character is off the screen, a short form of its name appears at the screen's edge. Tapping the
// name has the same effect as tapping the character.
class FriendLocatorWidget final : public LocatorWidget {
public:
    static constexpr char Id[] = "Friend Locator Widget";
    Value<bool> IsGuiMode; // the other player has a screen open
    Value<bool> IsInScreen;

    void AttachTo(Ptr<SceneObject> target) override; // if `target` has no character, the plate stays hidden
    void SetVisitorID(int64_t avatarID);             // called whenever the character is placed; also resets IsGuiMode
    void UpdateNickname(std::string nickname);
    void ShowGameStanding(PlayerStanding now);
    std::optional<float> Top() const; // the plate's upper edge, in UI units; nullopt: no plate is above the head

    void Awake() override;
    void AfterUpdate() override;

private:
    void UpdateView();
    void UpdatePenaltyGrade(int32_t point);
    bool MayShow() const;
    void MoveNameOffHud(Vec2 point); // moves the name aside if it would be under the HUD's buttons

    Child<SceneObject> nickView{"DRT/nick"}, posView{"DRT/pos"}, guiView{"DRT/gui"}, protectMark{"DRT/nick/protect"};
    Child<PlayerStandingView> gameView{"DRT/game"};
    Child<TextLabel> nameLabel{"DRT/nick/name"}, initialLabel{"DRT/pos/abbr"};
    Child<TextLabel> playerLabel{"DRT/game/nickname"};
    Child<SpriteView> marker{"DRT/pos/icon"};
    Child<ThingBubble> nameTouch{"DRT/nick/touch"}, busyTouch{"DRT/gui/icon"};

    bool isAttached = false;
    int64_t visitorID = 0;
    PlayerStanding standing; // the rank and score that are shown
};
