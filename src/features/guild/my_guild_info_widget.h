#pragma once
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/popup_base_type1.h"

class GuildInfoView;

// Shows the player's own guild. This widget is only the frame around a GuildInfoView.
class MyGuildInfoWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "MyGuildInfo Widget";
    static void ShowGuild(int64_t guildID); // opens the player's own guild here, and any other in "Guild Info Widget"
    Ptr<GuildInfoView> InfoView() const;

protected:
    void OnSetupView() override;

private:
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
