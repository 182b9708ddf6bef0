#pragma once
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type0.h"

// The bar of seeds above an empty plot. It contains all seeds that the player's level allows, and locked ones from the
// next level that unlocks any. The actions of its buttons sow the seeds. The bar opens at its last scroll position, or
// at the seed that a shortcut leads to.
class CropSeedWidget final : public PopupBaseType0 {
public:
    static constexpr char Id[] = "Crop Seed Widget";

    static void SetStartSeed(int32_t cropRefID);          // the bar will open at this seed next time
    Ptr<SceneObject> GetButton(int32_t stuffRefID) const; // null: the bar has no such seed
    void OnClickLeftArrow();
    void OnClickRightArrow();
    void OnNavigateBack() override;

private:
    void OnUpdateView() override;
    void OnUpdateState() override;
    void OnBeginShrink() override;
    void FitWidthToSeeds();
    void ScrollToWantedSeed();
    float ScrollPos() const; // 0 at the first seed
    float MaxScrollPos() const;
    Routine ScrollBy(float distance);

    Child<Element> background{"Child/Background"};
    Child<ScrollGrid> buttons{"Child/Panel"};
    Child<ScrollView> scrollView{"Child/Panel/View"};
    Child<GridLayout> buttonGrid{"Child/Panel/View/Grid"};
    Child<TButtonEnabler> arrowButtonL{"Child/ArrowL"}, arrowButtonR{"Child/ArrowR"};
    Ptr<Running> pageScroll;
};
