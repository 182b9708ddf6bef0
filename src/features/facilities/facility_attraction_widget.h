#pragma once
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include "ui/framework/items/need_view.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/ui_reuse_grid.h"
#include "ui/framework/pictures/portrait_view.h"
#include "ui/framework/popups/popup_base_type1.h"

class FacilityAttractionData;

struct HelperCellData final : IReuseCellData {
    explicit HelperCellData(Ref<Orvo::AvatarBaseInfo> helper) : AvatarInfo(std::move(helper)) {}
    const Ref<Orvo::AvatarBaseInfo> AvatarInfo;
};

// The portrait of a player who has helped with the attraction. A tap opens their profile.
class HelperSlot final : public UIReuseScrollViewCell {
public:
    void UpdateData(Ref<IReuseCellData> data) override;
    void OnClick();

private:
    Child<PortraitView> friendView{"Friend"};
    Ref<HelperCellData> cellData;
};

// Shows the progress of the town's attraction, who has helped, and what the player can do next. Closes when the
// attraction ends.
class FacilityAttractionWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "FacilityAttraction Widget";
    void UpdateView();

    // These three functions do nothing after the attraction has ended, or while a request about it is pending.
    void OnClickComplete();
    void OnClickPlayValueFill();
    void OnClickRemove();

    void OnClickShortCut();
    void OnClickChat();
    void OnClickMegaphone();

protected:
    void OnUpdateView() override { UpdateView(); }
    bool ShouldClose() const override;

private:
    bool CanSendRequest() const;
    void UpdateButtons();
    void ShowHelpers();

    Child<TTimer> timer{"Child/Timer"};
    Child<TextureView> facilityView{"Child/Facility/Icon"};
    Child<TextLabel> descView{"Child/Desc"};
    Child<NeedView> countView{"Child/Count/Value"};
    Child<TextLabel> fameView{"Child/Fame/Value"};
    Child<UIReuseGrid> gridHelper{"Child/Helpers/Grid"};
    Child<SceneObject> noHelpers{"Child/NoHelpers"};
    Child<GridLayout> buttons{"Child/Buttons"};
    Child<PriceView> fillPrice{"Child/Buttons/Fill"};
    Ref<FacilityAttractionData> faData;
};
