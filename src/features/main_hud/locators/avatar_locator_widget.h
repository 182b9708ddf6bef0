#pragma once
#include "engine/ui/controls.h"
#include "features/main_hud/locators/locator_widget.h"
#include "features/main_hud/locators/player_standing_view.h"

// Marks the player's own avatar outdoors. Shows the progress of its work or its fishing, or the player's score in the
// town's contest or lemur game. While the avatar is off the screen, its portrait is shown at the screen's edge instead,
// and points towards it.
class AvatarLocatorWidget final : public LocatorWidget {
public:
    static constexpr char Id[] = "Avatar Locator Widget";
    static Ptr<AvatarLocatorWidget> FindOrCreateFor(Ptr<CharacterBase> player); // creates it if the character has none

    int64_t visitorID = 0;
    void SetVisitorID(int64_t id) { visitorID = id; }

    // The UI's states for working and fishing update these two sliders.
    Ptr<SlideBar> GetWorkingSlider() const { return workSlider; }
    Ptr<SlideBar> GetFishingSlider() const { return fishSlider; } // its child label shows the time left

    void Awake() override;
    void AfterUpdate() override;

private:
    Ptr<SceneObject> ChooseView() const; // null: shows nothing
    void SwitchTo(Ptr<SceneObject> view);
    void UpdateGameStanding();

    Child<SceneObject> nickView{"DRT/nick"}, protectMark{"DRT/nick/protect"}, faceView{"DRT/face"},
        moveView{"DRT/move"}, workView{"DRT/work"}, fishView{"DRT/fish"};
    Child<PlayerStandingView> gameView{"DRT/game"};
    Child<TextureView> portrait{"DRT/face/texture"}, portraitOnTheWay{"DRT/move/texture"};
    Child<SpriteView> frame{"DRT/face/bg"};
    Child<SlideBar> workSlider{"DRT/work/progress"}, fishSlider{"DRT/fish/progress"};
    Child<TextLabel> fishingGrade{"DRT/fish/grade"};
    PlayerStanding standing; // the rank and score that are shown
};
