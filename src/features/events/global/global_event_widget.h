#pragma once
#include "features/events/global/global_event_views.h"
#include "protocol/names.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/popup_base_type1.h"

// The world event, in which all players add to one score: first its advert, then the player's own share and what all have
// made together, and after its end the rewards. Its opener sets the mode.
class GlobalEventWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Global Event Widget";
    enum Tab { PersonalEventTab = 1, CoopEventTab };

    bool isADMode = false;            // it hasn't begun
    bool isCollectRewardMode = false; // it is over, and its rewards can be had

    Ref<Orvo::WorldActionEvent> worldActionEvent; // of the player's login
    bool IsSendExpired() const;                   // no score can be made any more

    void OnClickTab();
    void ShowNewMark(); // on the first tab: the reward of a step waits

protected:
    void OnStart() override;
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override;

private:
    void ShowADImage();
    void ShowTimeLeft();
    void ShowTab();
    DateTime LastsUntil() const; // what the present mode waits for
    void CloseWith(const std::string& alertKey);

    Child<SceneObject> title{"Child/Title"}, tabBar{"Child/Tabs"}, advert{"Child/ImageBG"};
    Child<TabBar> tabs{"Child/Tabs"};
    Child<TextureView> advertImage{"Child/ImageBG/Image"};
    Child<TextLabel> advertText{"Child/ImageBG/ADText"}, timeLabel{"Child/Time/Label"};
    Child<SpriteView> timeIcon{"Child/Time/Icon"};
    Child<GlobalPersonalView> personalView{"Child/View/1"};
    Child<GlobalCoopView> coopView{"Child/View/2"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
