#pragma once
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include "state/avatar/shortfall.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"
#include <array>

class FacilityData;

// How much of one material a facility's site still needs.
struct FacilityNeed {
    int32_t itemRef = 0; // 0: there is no such material
    int32_t required = 0;
    int32_t have = 0;        // how many the barn has
    bool isUnneeded = false; // the facility never needed this material

    int32_t SuppliableCount() const { return std::min(required, have); }
};

// One of the three materials on the facility screen.
class FacilityNeedSlot final : public Component {
public:
    int index = 0; // the index of its material

    void UpdateSlot(FacilityNeed shown, bool isLocked);
    void OnClickSupply();
    void OnClickShowMe();

private:
    Child<TItemView> item{"Item"};
    Child<NeedView> quantities{"Qtys"};
    Child<SceneObject> free{"Free"};
    Child<SceneObject> check{"Check"};
    Child<SceneObject> showMe{"ShowMe"};
    Child<PriceView> supply{"Supply"};
    Child<TButtonEnabler> supplyEnabler{"Supply"};
    FacilityNeed need;
};

// Completes a facility whose construction time is up. The player supplies the materials one by one or all at once, or
// buys the missing ones. The screen closes when the server reports that the facility is complete.
class FacilityWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Facility Widget";
    Ref<FacilityData> data; // set this before the screen opens

    void OnClickSupply(size_t index); // supplies the material with this index
    void OnClickExpand();             // supplies all needed materials that the barn has
    void OnClickCrystal();
    void OnClickClose() override;

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    bool ShouldClose() const override; // true if the facility is complete
    void OnUpdateState() override;

private:
    using Quantities = std::array<int32_t, 3>;
    std::array<FacilityNeed, 3> Needs() const;
    Shortfall MissingMaterials() const;
    void Supply(Quantities quantities, Action<> ifUnfinished);

    Child<TWidgetTitle> title{"Child/Title"};
    Child<TextureView> picture{"Child/Picture"};
    Child<GridLayout> needsView{"Child/Needs"};
    Child<TButtonEnabler> completeButton{"Child/Button"};
    Child<TButtonEnabler> crystalButton{"Child/Crystal"};
    Child<PriceView> crystalPrice{"Child/Crystal"};
    bool viewIsDirty = false;
};
