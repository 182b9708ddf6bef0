// The strip of small buttons in the HUD that lead to whatever needs the player's attention. The TipIconManager knows
// which tips are active; the TipIconOrder table has their icons and their order. A HUD's template includes the strip
// with +TipStrip.
#pragma once
#include "engine/rx/value.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/scroll_view.h"
#include "protocol/names.h"

class TipIcon final : public Component {
public:
    Ref<Blueprint::TipIconOrder> tipIcon;

    void OnEnable() override;
    void OnClick(); // does nothing in a tutorial or a cinematic

private:
    void PointAtTarget() const;

    Child<SpriteView> icon{"BG/Icon"};
    Child<TextureView> townBadge{"BG/Town"}; // shown if the object is in another area of the town
};

// Part of the tip for the lemur game. Shows the time left to join, and a check mark once nobody can join any more. Also
// shows the area of the game, if the player is in another one.
class TipIconAddinForLemurGame final : public Component {
public:
    void Update() override;

private:
    Child<SceneObject> checkIcon{"BG/Check"};
    Child<TextLabel> timeLabel{"BG/Label"};
    Child<TextureView> townBadge{"BG/Town"};
};

// Part of the tip for the guild race. Shows the image of the player's task with its count. Shows a check mark if the
// task is done or there is none, and a clock if its time has run out.
class TipIconAddinForGuildRace final : public Component {
public:
    void Update() override;

private:
    Child<SpriteView> icon{"BG/Icon"};
    Child<TextureView> taskPicture{"BG/Picture"};
    Child<SpriteView> checkIcon{"BG/Check"};
    Child<TextLabel> infoLabel{"BG/Label"};
};

// Shows the active tips, but only outdoors. Changes appear when the HUD returns, or after at most five frames.
class TipIconGrid final : public Component {
public:
    // Sorting these names gives the order of the slots.
    static std::string GetSlotName(const Blueprint::TipIconOrder& record);

    Value<bool> ViewIsDirty;
    void UpdateView();

    void OnEnable() override;
    void Start() override;
    void Update() override;

private:
    Child<ScrollView> uiScrollView{""};
    Child<GridLayout> uiGrid{"Grid"};
    bool placeIsInUse = false; // the tips make room for the score of a lemur game or a factory's recipes
};
