#pragma once
#include "features/events/global/global_event_views.h"
#include "protocol/names.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/popup_base_type1.h"

// The world event, in which all players contribute to one score. Before it begins, the screen shows an advert. Then it
// shows the player's own score and that of all players together. After the end, the player can also collect the rewards
// for the common goal and for their rank. The code that opens the screen sets the mode.
class GlobalEventWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Global Event Widget";
    enum Tab { PersonalEventTab = 1, CoopEventTab };

    bool isADMode = false;            // the event hasn't begun
    bool isCollectRewardMode = false; // the event has ended, and its rewards can be collected

    Ref<Orvo::WorldActionEvent> worldActionEvent; // the event that the server sent at login
    bool IsScoringOver() const;                   // whether it is too late to add to the score

    void OnClickTab();
    void UpdateRewardBadge(); // marks the first tab if the reward of a step can be collected

protected:
    void OnStart() override;
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override;

private:
    void ShowADImage();
    void ShowTimeLeft();
    void ShowCurrentTab();
    DateTime ModeEndsAt() const;
    void AlertAndClose(const std::string& alertKey);

    Child<SceneObject> title{"Child/Title"}, tabBar{"Child/Tabs"}, advert{"Child/ImageBG"};
    Child<TabBar> tabs{"Child/Tabs"};
    Child<TextureView> advertImage{"Child/ImageBG/Image"};
    Child<TextLabel> advertText{"Child/ImageBG/ADText"}, timeLabel{"Child/Time/Label"};
    Child<SpriteView> timeIcon{"Child/Time/Icon"};
    Child<GlobalPersonalView> personalView{"Child/View/1"};
    Child<GlobalCoopView> coopView{"Child/View/2"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
