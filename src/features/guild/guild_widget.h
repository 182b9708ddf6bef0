#pragma once
#include "features/guild/guild_info_view.h"
#include "features/guild/guild_list_view.h"
#include "features/guild/support/guild_support_view.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/popup_base_type1.h"

// The screen for founding a guild, managing the player's own, asking its members for goods, and finding others. The
// tabs depend on whether the player has a guild, and whether it has accepted them.
class GuildWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Widget";
    enum Tab { CreateTab = 1, InfoTab, SupportTab, ListTab };
    int defaultTab = 0; // the first tab for players without a guild; 0: ListTab if it has results, otherwise CreateTab

    void UpdateTab(); // call this when the player joins or leaves a guild, or their status or grade in it changes
    void ChangeTab(int tab);
    Ptr<SceneObject> TabOf(int tab) const;
    Ptr<GuildInfoView> InfoView() const { return infoView; }
    Ptr<GuildSupportView> SupportView() const { return supportView; }
    Ptr<GuildListView> ListView() const { return listView; }

    // If the player has left a guild and still has to wait before joining another, alerts them and returns true.
    static bool AlertIfTooEarlyToJoin();

    void OnClickTab();
    void StartWithList() { defaultTab = ListTab; } // called by other features before the screen opens

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void ShowAvailableTabs();
    int FirstTab() const;

    bool hadGuild = false; // whether the player had a guild when the tabs were last updated
    Child<TabBar> tabs{"Child/Tab"};
    Child<SceneObject> views{"Child/Views"};
    Child<GuildInfoView> infoView{"Child/Views/2"};
    Child<GuildSupportView> supportView{"Child/Views/3"};
    Child<GuildListView> listView{"Child/Views/4"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
