#pragma once
#include "features/guild/goods_picker.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/labels/t_localized_string.h"
#include "ui/framework/popups/popup_base_type1.h"

// The shared storage of the player's guild. Members put in goods from their barn, and can take out a limited number per
// day. Officers can upgrade it.
class GuildStorageWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Storage Widget";
    enum Tab { TabIndexStuff, TabIndexGuild };
    Tab firstTab = TabIndexStuff;

    // Call this after the stored goods change. Doesn't interrupt a player who is choosing goods.
    void OnGoodsChanged();
    void UpdateStorageRef(); // call this after the storage's grade changes

    void OnClickTab() { UpdateItemView(); }
    void OnClickOk();
    void OnClickExpandUpgradeView();
    void OnClickLogButton();

protected:
    void OnSetupView() override;
    void OnUpdateView() override { UpdateItemView(); }
    void OnUpdateState() override { ShowWithdrawalsLeft(); }
    void OnBeginShrink() override;

private:
    void UpdateItemView();
    void ShowWithdrawalsLeft(); // or the time until the player can take something out again
    bool IsTakingOut() const { return tabs->Current() == TabIndexGuild; }
    int MaxCountOrAlert(TItem good) const;
    void UpdateButtons();

    Child<TabBar> tabs{"Child/Tab"};
    Child<GoodsPicker> picker{"Child/Picker"};
    Child<TLocalizedString> emptyText{"Child/Picker/List/Empty/Text"};
    Child<TextLabel> usage{"Child/Usage/Count"}, remainCount{"Child/Remain"};
    Child<SceneObject> putButton{"Child/Put"}, takeButton{"Child/Take"}, expand{"Child/Expand"},
        canExpand{"Child/Expand/New"};
};
