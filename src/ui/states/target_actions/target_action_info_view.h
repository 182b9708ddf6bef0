#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"

class LivestockData;
class RanchData;
class TreeData;
struct Identity;

// In the menu of actions: the name of the thing. Of a growing tree, and of the animal of a ranch that is done first, also
// the time that is left, with a button that ends the wait for crystals.
class TargetActionInfoView final : public Component {
public:
    void UpdateView(Ptr<Identity> identity); // hides itself where there is nothing to tell, as of people
    void Update() override;
    void OnClickCrystal();

private:
    void UpdateLivestockInfoView(Ref<RanchData> ranch);
    void ShowTree();
    void ShowLivestock();
    void Show(std::string detail, std::optional<int> crystals);

    Child<SpriteView> plate{"Plate"};
    Child<TextLabel> title{"Title"}, remainedTime{"Time"};
    Child<PriceView> crystalView{"Crystal"};
    Ref<TreeData> tree; // one of these at most
    Ref<LivestockData> livestock;
};
