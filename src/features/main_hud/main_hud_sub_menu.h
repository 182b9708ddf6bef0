#pragma once
#include "engine/ui/controls.h"
#include "features/main_hud/hud_pop_up_menu.h"

struct Disposable;

// The menu in the HUD's lower right corner: the row with storage and wardrobe, the friends button, and a column of
// buttons. While the menu is closed, the column only shows the mailbox. When it opens, the chat button moves aside.
class MainHUDSubMenu final : public HUDPopUpMenu {
public:
    void ShowMenu(bool active) override;
    void Hide() override;
    void UpdateView();           // closes the menu and shows the buttons for the current town
    void UpdateViewInPosition(); // like UpdateView, but an open menu stays open
    bool UpdateNewIcons();       // true if it shows any badge
    void UpdateSettingNewIcon();
    void UpdateNewNotice(); // shows or hides the tip about an unread notice

    void PlayStorageFX() { Flash(storage); }
    void PlayEquipmentFX() { Flash(clothBag); }

    Ptr<SceneObject> GetFishKeepnetTarget() const { return fishKeepnet; }
    Ptr<SceneObject> GetRandomBoxTarget() const { return randomBox; }
    Ptr<SceneObject> GetRoseTarget() const { return rose; }
    Ptr<SceneObject> GetStorageTarget() const { return storage; }
    Ptr<SceneObject> GetClothBagTarget() const { return clothBag; }
    Ptr<SceneObject> GetMailBoxTarget() const { return mailBox; }
    Ptr<SceneObject> GetSettingTarget() const { return setting; }
    Ptr<SceneObject> GetEditTarget() const { return edit; }
    Ptr<SceneObject> GetFriendTarget() const { return friends; }
    Ptr<SceneObject> GetChatButtonTarget() const { return chat; }

private:
    void Start() override;
    Growth RowGrowth() const override { return Growth::Leftwards; }
    void OnButtonsRising(const std::vector<Ptr<SceneObject>>& buttons) override;
    void UpdateButtonsForTown();
    void ShowSetting(bool open);
    void InitSettingPanel(bool open);
    float SettingPanelY(bool open) const;
    void SetChatBtnView(bool shown);
    bool IsNewRandomBox();
    static void Flash(Ptr<SceneObject> button);

    Child<SceneObject> fishKeepnet{"RBSafe/SubMenu/1-FishKeepnet"}, randomBox{"RBSafe/SubMenu/2-RandomBox"};
    Child<SceneObject> rose{"RBSafe/SubMenu/3-Rose"}, storage{"RBSafe/SubMenu/4-Storage"};
    Child<SceneObject> clothBag{"RBSafe/SubMenu/5-ClothBag"}, collection{"RBSafe/SubMenu/6-Collection"};
    Child<SceneObject> skill{"RBSafe/SubMenu/7-Skill"}, survey{"RBSafe/SubMenu/8-Survey"};
    Child<GridLayout> settingPanel{"RBSafe/H/Panel/Grid"};
    Child<SceneObject> mailBox{"RBSafe/H/Panel/Grid/MailBox"}, setting{"RBSafe/H/Panel/Grid/Setting"};
    Child<SceneObject> edit{"RBSafe/H/Panel/Grid/Edit"}, friends{"RBSafe/H/A-Friend"}, chat{"RSafe/H/Chat"};
    int settingTweenID = 0;
    int chatTweenID = 0;
    Ref<Disposable> noticeTimer, randomBoxTimer;
};
