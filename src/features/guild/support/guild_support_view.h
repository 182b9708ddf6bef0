#pragma once
#include "engine/ui/controls.h"
#include "features/guild/guild_panel.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/pictures/portrait_view.h"

// The goods that members of the player's guild ask for. The player can give them one at a time, and can request some.
class GuildSupportView final : public GuildPanel {
public:
    void OnClickRequest();
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

protected:
    void Refresh() override;

private:
    void UpdateTopView();

    bool showsMine = false; // whether the player's own request has been shown since the page was opened
    Child<TextLabel> request{"Top/Request"}, support{"Top/Support"};
    Child<ScrollGrid> wishes{"List"};
};

// One request: either the player's own, where they can collect what others gave, or another member's, where they can
// give one more.
class GuildSupportSlot final : public Component {
public:
    void Show(Ref<Orvo::GuildSupport> shownWish);
    void OnClickSupport();
    void OnClickGet();

private:
    Ref<Orvo::GuildSupport> wish;
    Child<TItemView> item{"Item"};
    Child<SlideBar> gauge{"Gauge"};
    Child<TextLabel> count{"Gauge/Rate"}, userName{"Name"}, myCount{"MyCount"};
    Child<PortraitView> portrait{"User"};
    Child<TButtonEnabler> give{"Give"}, collect{"Collect"};
};
