#pragma once
#include "features/guild/goods_picker.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/labels/t_localized_string.h"
#include "ui/framework/popups/popup_base_type1.h"

// The common store of the player's guild: he puts in goods of his barn, and takes out some a day. Its officers enlarge it.
class GuildStorageWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Storage Widget";
    enum Tab { TabIndexStuff, TabIndexGuild };
    Tab firstTab = TabIndexStuff;

    void OnStoreChanged();   // by any member: who chooses what to put in goes on with it
    void UpdateStorageRef(); // or of its grade

    void OnClickTab() { UpdateItemView(); }
    void OnClickOk();
    void OnClickExpandUpgradeView();
    void OnClickLogButton();

protected:
    void OnSetupView() override;
    void OnUpdateView() override { UpdateItemView(); }
    void OnBeginShrink() override;

private:
    void UpdateItemView();
    bool IsTakingOut() const { return tabs->Current() == TabIndexGuild; }
    int MostOf(TItem good) const;
    void UpdateButtons();

    Child<TabBar> tabs{"Child/Tab"};
    Child<GoodsPicker> picker{"Child/Picker"};
    Child<TLocalizedString> emptyText{"Child/Picker/List/Empty/Text"};
    Child<TextLabel> usage{"Child/Usage/Count"}, remainCount{"Child/Remain"};
    Child<SceneObject> putButton{"Child/Put"}, takeButton{"Child/Take"}, expand{"Child/Expand"},
        canExpand{"Child/Expand/New"};
};
