#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/grid_layout.h"
#include "features/dwellers/dweller_screen.h"
#include "features/dwellers/dweller_views.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/labels/t_widget_title.h"

class NetMessageContext;

// A dweller's card, with a 3D model, their interests, their bonus at each grade, and the player's tickets for them.
// With enough tickets, the player can invite the dweller, or raise their grade. The button beside the tickets offers
// ways to get more of them or, if there are many, an exchange for tickets of other dwellers.
class DwellerDetailWidget final : public DwellerScreen {
public:
    static constexpr char Id[] = "Dweller Detail Widget";

    static void Open(int32_t groupID); // opens the card in front of the current screen
    int32_t groupID = 0;

    void OnClickInvite();
    void OnClickTicketInfo();
    void OnOpenTicketShop();
    void OnOpenGacha();
    void OnOpenThemeShop();
    void OnHideTooltip();

protected:
    void Refresh() override;
    void OnEndExpand() override;
    void OnBeginShrink() override;

private:
    void UpdateDwellerDesc(const Blueprint::Dweller& grade);
    void ResetAbilityBuff();
    void SetOfferedGrade(DwellerGrades::Grade next);
    void ShowNewGradeAfter(Ref<NetMessageContext> request);
    void OnGradeRaised();
    void CloseAndOpen(const std::string& screen);

    Child<TWidgetTitle> title{"Child/Title"};
    Child<DwellerLookView> look{"Child/3DLook"};
    Child<SpriteView> badge{"Child/Grade"};
    Child<SceneObject> locked{"Child/Locked"};
    Child<TextLabel> gender{"Child/Desc/Gender/Label"}, hobby{"Child/Desc/Hobby/Label"};
    Child<TextLabel> starSign{"Child/Desc/StarSign/Label"}, ability{"Child/Ability/Desc"};
    Child<SceneObject> grades{"Child/Ability/Grade"};
    Child<DwellerTicketView> tickets{"Child/Ticket"};
    Child<TextLabel> ticketInfo{"Child/TicketButton/Label"};
    Child<TButtonEnabler> ticketButton{"Child/TicketButton"};
    Child<SceneObject> invite{"Child/Invite"};
    Child<TextLabel> inviteLabel{"Child/Invite/Label"}, hint{"Child/Hint"};
    Child<SceneObject> ticketTooltip{"Child/TicketTooltip"};
    Child<Element> tooltipCard{"Child/TicketTooltip/Card"};
    Child<GridLayout> ways{"Child/TicketTooltip/Card/Ways"};
    Child<SceneObject> theme{"Child/TicketTooltip/Card/Ways/Theme"};
    DwellerGrades::Grade offered; // what the button below the tickets gives for them; null: nothing, or not yet shown
};
