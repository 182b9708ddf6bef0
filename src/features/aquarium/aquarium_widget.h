// The list of the aquarium's fish, and the popup that asks for confirmation before a fish is released.
#pragma once
#include "protocol/names.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows one fish, with its weight and what it earns.
class AquariumFishCard final : public Component {
public:
    void Show(const Orvo::Fish& fish);

private:
    Child<SpriteView> water{"Water"};
    Child<SceneObject> stars{"Rate"};
    Child<TextureView> icon{"Icon"};
    Child<TextLabel> fishName{"Name"}, weight{"Size"}, rarity{"Dividend/Value"}, fee{"Fee/Value"};
};

// A card in the list, with the button that releases its fish.
class AquariumSlot final : public Component {
public:
    void UpdateSlot(const Orvo::Fish& fish, Action<> onClickSell);
    Ptr<SceneObject> GetSellButton() const { return button->object; }

private:
    Child<AquariumFishCard> card{""};
    Child<PushButton> button{"Button"};
};

class AquariumWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Aquarium Widget";
    static void Open(Blueprint::FishHabitat habitat); // opens the tank for `habitat`; the town must have an aquarium

    Blueprint::FishHabitat activeHabitat = {};

    void RefreshView() { OnUpdateView(); }
    void OnClickSeaTab() { ShowTank(Blueprint::FishHabitat::Sea); }
    void OnClickRiverTab() { ShowTank(Blueprint::FishHabitat::River); }
    void OnTabChanged() { ShowTank(Blueprint::FishHabitat(tabs->Current())); }
    void OnSellFish(int32_t fishNo);   // asks for confirmation first
    Ptr<AquariumSlot> GetSlot() const; // the first slot of the selected tank; null: the tank is empty

protected:
    void OnUpdateView() override;
    void OnBeginShrink() override;

private:
    void ShowTank(Blueprint::FishHabitat habitat);

    Child<TabBar> tabs{"Child/Tab"}; // one for each FishHabitat, in the enum's order
    Child<TextLabel> riverCount{"Child/Tab/0/Qty/Count"}, seaCount{"Child/Tab/1/Qty/Count"};
    Child<ScrollGrid> list{"Child/List"};
    Child<TextLabel> rewardDesc{"Child/RewardDesc/Label"};
};

// Asks for confirmation before releasing a fish. Stays open if the server refuses.
class AquariumReleaseWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Aquarium Release Widget";
    Ref<Orvo::Fish> targetFish;

    void OnClickRelease();
    // Called after a fish is released. Refreshes the list, and closes the popup unless it already shows another fish.
    static void RefreshView();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    Child<AquariumFishCard> card{"Child/ReleaseView"};
};
