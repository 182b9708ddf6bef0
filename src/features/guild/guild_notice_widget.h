#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// At home, shows the promotion text of the player's own guild. In other towns, it would show the notice of the owner's
// guild, but the server doesn't send any.
class GuildNoticeWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "Guild Notice Widget";

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> guildName{"Child/Name"}, notice{"Child/Text"};
};
