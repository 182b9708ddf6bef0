#pragma once
#include "features/guild/guild_info_view.h"
#include "features/guild/guild_list_view.h"
#include "features/guild/support/guild_support_view.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/popup_base_type1.h"

// All about guilds: found one, look after the own one, ask its members for goods, and find others. Which tabs there are
// follows from how the player stands to a guild.
class GuildWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Widget";
    enum Tab { CreateTab = 1, InfoTab, SupportTab, ListTab };
    int defaultTab = 0; // for who is in no guild; 0: the guilds found last, or else founding one

    void UpdateTab(); // the player has joined a guild or left it, or stands to it otherwise
    void ChangeTab(int tab);
    Ptr<SceneObject> TabOf(int tab) const;
    Ptr<GuildInfoView> InfoView() const { return infoView; }
    Ptr<GuildSupportView> SupportView() const { return supportView; }
    Ptr<GuildListView> ListView() const { return listView; }

    // After leaving a guild the player has to wait. True: he was told so.
    static bool RefuseTooEarly();

    void OnClickTab();
    void LookForOne() { defaultTab = ListTab; } // said by other features before the screen shows

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void ShowTabs();
    int FirstTab() const;

    bool hadGuild = false; // when the tab was last chosen
    Child<TabBar> tabs{"Child/Tab"};
    Child<SceneObject> views{"Child/Views"};
    Child<GuildInfoView> infoView{"Child/Views/2"};
    Child<GuildSupportView> supportView{"Child/Views/3"};
    Child<GuildListView> listView{"Child/Views/4"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
