#pragma once
#include "engine/ui/controls.h"
#include "features/dwellers/dweller_screen.h"
#include "features/dwellers/dweller_views.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/lists/scroll_grid.h"

// Exchanges the tickets of one dweller for those of another, who is selected in the list below.
class DwellerTicketChangeWidget final : public DwellerScreen {
public:
    static constexpr char Id[] = "Dweller Ticket Change Widget";

    static void Open(int32_t sourceGroup);
    int32_t sourceGroup = 0;

    void OnClickPlus();
    void OnClickMinus();
    void OnClickExchange();
    void ChangeTargetDweller(int32_t group);

protected:
    void Refresh() override;
    void OnEndExpand() override;

private:
    int SourceTicketCount() const;
    int MaxNewTickets() const; // the maximum number of new tickets that the player can get

    Child<DwellerView> left{"Child/Left/Face"}, right{"Child/Right/Face"};
    Child<TextLabel> leftCount{"Child/Left/Count"}, rightCount{"Child/Right/Count"}, ratio{"Child/Ratio"};
    Child<SceneObject> rightInfo{"Child/Right/Info"}, rightIcon{"Child/Right/Icon"};
    Child<TextureView> leftTicket{"Child/Left/Icon"}, rightTicket{"Child/Right/Icon"};
    Child<TButtonEnabler> plus{"Child/Plus"}, minus{"Child/Minus"}, exchange{"Child/Exchange"};
    Child<ScrollGrid> dwellerGrid{"Child/List"};

    int32_t targetGroup = 0;
    int changeTicketCount = 0; // how many new tickets the player wants
};

// A dweller in the list. A tap selects them as the one to get tickets for.
class DwellerFaceListSlot final : public Component {
public:
    void Show(DwellerGrades::Grade grade, bool isChosen);
    void OnClickDweller();

private:
    Child<DwellerView> face{"Face"};
    Child<SceneObject> chosen{"Chosen"};
    int32_t groupID = 0;
};
