#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Shows a notice from the servers to all players, for 15 seconds.
class NoticeWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "Notice Widget";
    static std::string TextKey(); // the key of a notice's text for this player's language and channel

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> title{"Child/Title"}, info{"Child/Info"};
};
