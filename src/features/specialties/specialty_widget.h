#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/controls.h"
#include "features/specialties/maker_animations.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class SpecialtyMakerData;

// The screen of a specialty maker: what it makes, and who helps. Here the owner accepts or refuses a helper, and a
// visitor offers help.
class SpecialtyWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Specialty Widget";
    int32_t specialtyMakerNo = 0;

    void OnClickAccept() { AnswerHelpOffer(/*accept=*/true); }
    void OnClickDeny() { AnswerHelpOffer(/*accept=*/false); }
    void OnClickHand();
    void OnClickLevelUp();
    void OnClickGradeUp();
    void OnClickUserIcon();
    void OnBonusEnded() { UpdateItemView(); }
    void OnHelperChanged(int64_t makerNo); // called when a maker's helper, state or level has changed

protected:
    void OnUpdateView() override;
    bool ShouldClose() const override; // the maker has finished, or was put away, while the screen was open
    void OnUpdateState() override;
    void OnBeginShrink() override;

private:
    void UpdateOwnerButtons();
    void UpdateHelperView();
    void UpdateItemView();
    void UpdateBonus();
    void MakerEffect();
    void AnswerHelpOffer(bool accept);
    void SendWhoMayHelp(); // sends whether only friends can help, if the owner has changed that
    bool MayHelp() const;

    Child<TWidgetTitle> title{"Child/Title"};
    Child<TextLabel> level{"Child/Level/Label"};
    Child<TextureView> picture{"Child/Images/Maker"};
    Child<ScaleTween> swaying{"Child/Images/Maker"};
    Child<MakerAnimations> animations{"Child/Images"};
    Child<TItemView> product{"Child/Item/Slot"};
    Child<SlideBar> progress{"Child/Item/Time"};
    Child<TextLabel> timeLeft{"Child/Item/Time/Rate"};
    Child<SceneObject> bonusView{"Child/Item/Bonus"};
    Child<TTimer> bonusTime{"Child/Item/Bonus/Time"};
    Child<SceneObject> inner{"Child/Inner"}, setView{"Child/Inner/Setting"}, tipView{"Child/Inner/Tip"};
    Child<SceneObject> handerView{"Child/Inner/Hander"}, waitingView{"Child/Inner/Hander/Waiting"};
    Child<Toggle> friendOnly{"Child/Inner/Setting/Friend"};
    Child<PortraitView> handerHead{"Child/Inner/Hander/Icon"};
    Child<TextLabel> handerName{"Child/Inner/Hander/Name"}, handerState{"Child/Inner/Hander/Label"};
    Child<TextLabel> tip{"Child/Inner/Tip/Label"};
    Child<TButtonEnabler> hand{"Child/Inner/Tip/Hand"};
    Child<SceneObject> levelUp{"Child/LevelUp"}, gradeUp{"Child/GradeUp"};

    Ref<SpecialtyMakerData> specialtyData; // null: there is no maker with that number
    bool oldFriendOnly = false;            // whether only friends can help, according to the server
    bool isDone = false;                   // the maker had finished when the view was last updated
};

// An empty screen, which only a script could open and fill.
class SpecialtyRoseWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Specialty Rose Widget";
};
