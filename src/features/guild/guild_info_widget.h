#pragma once
#include "features/guild/guild_facts_view.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows any guild and lets the player join it:
//   UIManager::Instance().ChangeToGUIView<GuildInfoWidget>(GUIViewOption::Default, [id](auto s) { s->guildID = id; });
class GuildInfoWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Info Widget";
    int64_t guildID = 0;

    void OnClickJoin();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    void OnPreviewResponse(Ref<Orvo::GuildPreviewAck> ack);
    void OnGuildNotFound();
    bool CanJoin() const;

    Ref<Orvo::GuildPreview> guildInfo; // null until it is loaded
    Child<GuildFactsView> facts{"Child/Facts"};
    Child<TButtonEnabler> joinButton{"Child/Join"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
