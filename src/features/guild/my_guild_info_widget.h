#pragma once
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/popup_base_type1.h"

class GuildInfoView;

// The player's guild, as its members see it, over another screen or as one of its own. The frame is this one's, what
// stands in it the guild's.
class MyGuildInfoWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "MyGuildInfo Widget";
    static void ShowGuild(int64_t guildID); // any guild: the player's own here, others on "Guild Info Widget"
    Ptr<GuildInfoView> InfoView() const;

protected:
    void OnSetupView() override;

private:
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
