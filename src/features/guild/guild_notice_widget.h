#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// At home, shows the promotion text of the player's own guild, because the server sends no notice for it. In other
// towns, shows the notice of the owner's guild.
class GuildNoticeWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "Guild Notice Widget";

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> guildName{"Child/Name"}, notice{"Child/Text"};
};
