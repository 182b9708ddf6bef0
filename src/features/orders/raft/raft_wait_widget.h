#pragma once
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/popups/popup_base_type1.h"

class RaftData;

// Shown between two rafts: the time until the next raft arrives, and what it will ask for. Opens the RaftWidget when
// the raft arrives.
class RaftWaitWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Raft Wait Widget";
    void OnClickSkip();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    Ref<RaftData> shown;

    Child<TItemGrid> goods{"Child/Container"};
    Child<TTimer> time{"Child/Time"};
    Child<PriceView> skip{"Child/Button"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
};
