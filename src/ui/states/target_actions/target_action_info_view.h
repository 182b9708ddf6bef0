#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"

class LivestockData;
class RanchData;
class TreeData;
struct Identity;

// The part of the action menu that shows the object's name. For a growing tree, and for the ranch animal whose product
// will be ready next, it also shows the remaining time, and a button that ends the wait in exchange for crystals.
class TargetActionInfoView final : public Component {
public:
    void UpdateView(Ptr<Identity> identity); // hides itself if there is no name to show, as for characters
    void Update() override;
    void OnClickCrystal();

private:
    void UpdateLivestockInfoView(Ref<RanchData> ranch);
    void UpdateTreeProgress();
    void UpdateLivestockProgress();
    void Show(std::string detail, std::optional<int> crystals);

    Child<SpriteView> plate{"Plate"};
    Child<TextLabel> title{"Title"}, remainedTime{"Time"};
    Child<PriceView> crystalView{"Crystal"};
    Ref<TreeData> tree; // at most one of these two is set
    Ref<LivestockData> livestock;
};
