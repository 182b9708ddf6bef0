#pragma once
#include "engine/ui/element.h"
#include "features/mail/mail_slot_data.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/labels/t_localized_string.h"
#include "ui/framework/popups/popup_base_type1.h"

struct StorageStuffData;

// The mailbox, with a tab each for notices, mail from the game, and mail from friends.
class MailBoxWidget : public PopupBaseType1 {
public:
    static constexpr char Id[] = "MailBox Widget";
    enum Tab { TabNotice, TabSystem, TabFriend };

    void SaveYPosition(); // saves the scroll position, to restore it when the list is rebuilt
    void OnClickTab();
    void OnClickFriendGiftAll();

protected:
    void OnStart() override;
    void OnSetupView() override;
    void OnBeginShrink() override;

private:
    static int GetDefaultTabIndex();
    static int Unread(int tab);
    void OnBoxChanged(int tab, bool isRemain);
    void UpdateView(bool isRemain); // isRemain: keeps the scroll position
    void UpdateSlots(bool isRemain);
    void AddNotices();
    template<class M> void AddMails(const List<Ref<M>>& mails);

    struct Gifts {
        List<int32_t> mailNumbers = New<List<int32_t>>();
        TItems rewards;           // the rewards that are shown flying to their storage
        bool areSomeLeft = false; // some gifts stay in the mailbox, because the storage has no room
    };
    Gifts GiftsThatFit() const;
    int SmallestGoodsCount(bool forSilo) const; // the number of goods in the smallest gift for that storage; 0: none
    void UpdateCollectAllButton();              // enables the button if there may be room for at least one gift

    Child<UIReuseGrid> slotGrid{"Child/Panel/View/Grid"};
    Child<UIReuseScrollView> listView{"Child/Panel/View"};
    Child<TabBar> tabs{"Child/Tab"};
    Child<SceneObject> empty{"Child/Panel/Empty"}, collectAll{"Child/CollectAll"};
    Child<TButtonEnabler> collectAllEnabler{"Child/CollectAll/BG"};
    Child<TLocalizedString> hint{"Child/Hint"};

    Ref<StorageStuffData> stuffStorage, seedStorage;
    float remainScrollY = 0;
    int tabIndex = TabNotice;
};
