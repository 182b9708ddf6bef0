#pragma once
#include "engine/ui/element.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Shows what the servers have to say to everybody, for a quarter of a minute.
class NoticeWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "Notice Widget";
    static std::string TextKey(); // under which a notice has its texts for this player

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> title{"Child/Title"}, info{"Child/Info"};
};
