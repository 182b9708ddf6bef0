// The strip of small buttons in the HUD that lead to what wants the player's attention. The TipIconManager says which
// are on; the table TipIconOrder gives their icons and their order. A HUD takes the strip in with +TipStrip.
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
    void OnClick(); // nothing happens in a tutorial or a cinematic

private:
    void PointAtTarget() const;

    Child<SpriteView> icon{"BG/Icon"};
    Child<TextureView> townBadge{"BG/Town"}; // the thing stands in the other town
};

// On the tip of the lemur game: the time that is left to join, then a check mark; and its town, when that is another.
class TipIconAddinForLemurGame final : public Component {
public:
    void Update() override;

private:
    Child<SceneObject> checkIcon{"BG/Check"};
    Child<TextLabel> timeLabel{"BG/Label"};
    Child<TextureView> townBadge{"BG/Town"};
};

// On the tip of the guilds' race: the picture of the player's task with its count, and a mark when it is done or too late.
class TipIconAddinForGuildRace final : public Component {
public:
    void Update() override;

private:
    Child<SpriteView> icon{"BG/Icon"};
    Child<TextureView> taskPicture{"BG/Picture"};
    Child<SpriteView> checkIcon{"BG/Check"};
    Child<TextLabel> infoLabel{"BG/Label"};
};

// Shows the tips that are on, only outdoors: when the HUD comes back, and otherwise at most five frames later.
class TipIconGrid final : public Component {
public:
    static std::string GetSlotName(const Blueprint::TipIconOrder& record); // they sort as the slots stand

    Value<bool> ViewIsDirty;
    void UpdateView();

    void OnEnable() override;
    void Start() override;
    void Update() override;

private:
    Child<ScrollView> uiScrollView{""};
    Child<GridLayout> uiGrid{"Grid"};
    bool placeIsInUse = false; // by the score of a lemur game, or a factory's recipes
};
