#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/lists/ui_reuse_grid.h"
#include "ui/framework/pictures/portrait_view.h"

// A player in a list. In lists of friends who need help, only `helpData` is set, otherwise only `FreindData`.
struct FriendCellData final : IReuseCellData {
    FriendCellData(Ref<Orvo::FriendPaperItem> item, bool dormantSign) : FreindData(item), DormantSign(dormantSign) {}
    FriendCellData(Ref<Orvo::FriendNeedHelpPaperItem> item, bool dormantSign)
        : helpData(item), DormantSign(dormantSign) {}
    int64_t AvatarId() const;
    int16_t LevelPoint() const;

    Ref<Orvo::FriendPaperItem> FreindData;
    Ref<Orvo::FriendNeedHelpPaperItem> helpData;
    bool DormantSign; // shows "Zzz" if the player has been away for a long time
};

// The card for a player, a blocked player, or the NPCs' town.
class FriendSlot final : public UIReuseScrollViewCell {
public:
    static constexpr int16_t NpcTownLevel = 60;
    Ref<FriendCellData> cellData;

    void UpdateData(Ref<IReuseCellData> data) override;
    void OnClickInfo();
    void OnClickVisit();

private:
    void UpdateNpcTownView();
    void UpdateBlockUserView();
    template<class Item> void UpdateFriendView(const Item& item);
    void UpdateSpecialtyGrade(int grade);
    bool IsDormant() const;

    Child<SceneObject> friendView{"FriendView"}, npcTown{"NpcTown"}, blockView{"BlockView"};
    Child<TextLabel> userNameLabel{"FriendView/UserName"}, npcName{"NpcTown/UserName"},
        blockedName{"BlockView/UserName"}, blockedLevel{"BlockView/Level/Value"};
    Child<PortraitView> portrait{"FriendView/User"}, npcPortrait{"NpcTown/User"};
    Child<SceneObject> fameIcons{"FriendView/Fame"}, help{"FriendView/Help"}, zzz{"FriendView/Zzz"},
        spGrade{"FriendView/SpGrade"};
    Child<TButtonEnabler> visit{"FriendView/Button"}, visitNpcs{"NpcTown/Button"};
};
