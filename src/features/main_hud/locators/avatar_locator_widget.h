#pragma once
#include "engine/ui/controls.h"
#include "features/main_hud/locators/player_standing_view.h"
#include "ui/framework/widget_base.h"

class CharacterBase;

// Floats above the player's own avatar, and shows how far its work or its fishing has come, or his score in the town's
// contest or lemur game. The UI's state picks the view, and drives that view's slider.
// TODO the name plate, and the portrait at the screen's edge while the avatar is out of view
class AvatarLocatorWidget final : public WidgetBase {
public:
    static constexpr char Id[] = "Avatar Locator Widget";
    static Ptr<AvatarLocatorWidget> Of(Ptr<CharacterBase> player); // made when it has none

    int64_t visitorID = 0;
    void SetVisitorID(int64_t id) { visitorID = id; }
    void AttachTo(Ptr<SceneObject> avatar);

    Ptr<SlideBar> GetWorkingSlider() const { return workSlider; }
    Ptr<SlideBar> GetFishingSlider() const { return fishSlider; } // with a label in it

    void AfterUpdate() override;

private:
    void UpdateView();
    void UpdateStanding();
    void FloatAboveAvatar();

    Ptr<CharacterBase> character;
    Child<SceneObject> workView{"DRT/work"}, fishView{"DRT/fish"};
    Child<PlayerStandingView> gameView{"DRT/game"};
    PlayerStanding standing; // as shown
    Child<SlideBar> workSlider{"DRT/work/progress"}, fishSlider{"DRT/fish/progress"};
    Child<TextLabel> fishingGrade{"DRT/fish/grade"};
};
