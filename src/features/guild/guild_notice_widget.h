#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// What a guild has to tell: at home how the player's own introduces itself, as no message of the servers brings a notice;
// elsewhere the notice of the owner's.
class GuildNoticeWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "Guild Notice Widget";

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> guildName{"Child/Name"}, notice{"Child/Text"};
};
