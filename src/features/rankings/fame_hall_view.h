#pragma once
#include "engine/object/template.h"
#include "features/rankings/ranker_look_view.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/pictures/portrait_view.h"

class RankingWidget;

// One of the three places in a hall, with the player who reached it.
class FameHallPlace final : public Component {
public:
    void SetFameRankerView(const Orvo::FameHallRecord& ranker, int32_t fameRef, int place);
    void Clear(int place);

private:
    Child<RankerLookView> look{"Mask"};
    Child<TextureView> figure{"Mask"};
    Child<PortraitView> portrait{"Info/User"};
    Child<TextLabel> name{"Info/Name"}, points{"Info/Points"};
    Child<SceneObject> fameIcons{"Info/Icons"};
};

// The hall of fame has one hall for each fame grade, highest first. Each hall shows the three most famous players of
// its grade, chosen once a week, and comments by players, which are scattered over it.
class FameHallView final : public Component {
public:
    Ref<Template> commentTemplate;

    void RefreshFameHall(); // selects the first hall and requests it
    void ChangeFameHallCommentData(Ref<Orvo::FameHallComment> data);
    void SendFameHallComment(std::string comment);

    void OnClickFameHallCategoryTab() { SendFameHallRequest(); }
    void OnClickPlayerInfo(Ptr<SceneObject> place);
    void OnClickFameHallComment();        // opens the popup for writing a comment
    void OnClickFameHallCommentVisible(); // hides all comments, or shows them again

private:
    Ptr<RankingWidget> Screen() const;
    int16_t HallNo() const { return int16_t(tabs->Current() + 1); }
    void SendFameHallRequest();
    void SetFameHallRecord();
    void ChangeFameHallTab(int32_t highestFameRef);
    void UpdateFameHallView();

    void SendFameHallCommentRefresh();
    void ResetComments();
    void RemoveAllComment();
    Routine UpdateFameHallComment();
    void FameHallAddComment(const Orvo::FameHallCommentItem& comment);
    void SetFameHallCommentBtn();
    Routine UpdateFameHallCommentCoolTime(DateTime freeAt);

    Ref<Orvo::FameHall> fameHallData; // null: it hasn't been fetched
    int commentDepth = 0;             // counts the comments, because each one is drawn in front of the last
    Ptr<Running> layingOut, coolingDown;

    Child<TabBar> tabs{"Tabs"};
    Child<FameHallPlace> first{"1"}, second{"2"}, third{"3"};
    Child<SceneObject> panel{"Panel"}, empty{"Empty"}, button{"Write"}, visible{"Visible"}, penalty{"Penalty"};
    Child<SceneObject> hideMark{"Visible/Hide"};
    Child<TButtonEnabler> writeEnabler{"Write"};
    Child<TextLabel> buttonLabel{"Write/Label"};
};
