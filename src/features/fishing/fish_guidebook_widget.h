// The book of all fish, with the player's catches, and a reward for each grade of each fish.
#pragma once
#include "engine/object/template.h"
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/lists/t_page_organizer.h"
#include "ui/framework/lists/t_page_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// A leaf of the book. Its back is the left page of one fish, and its front is the right page of the previous fish.
class FishGuidebookPageSlot final : public Component {
public:
    int32_t frontRef = 0, backRef = 0; // the IDs of the two fish; 0: that side is blank

    void UpdatePage(TPageView::PageSides side, int pageNumber, Ref<Blueprint::Fish> fishRef);
    void OnClickFrontCollectReward(Ptr<SceneObject> slot); // the slot is named after its grade
    void OnEnable() override; // loads the image of the fish, which isn't needed before the leaf is visible

private:
    void ShowFish(Ref<Blueprint::Fish> fish, bool isCaught);
    void UpdateFloatSlot(int index, int fishingFloatIcon);
    void ShowRecord(Ref<Orvo::FishBookItem> item);
    void UpdateRewardSlot(int grade, Ref<Orvo::FishBookItem> item);

    Child<TextLabel> backNumber{"Back/Page"}, frontNumber{"Front/Page"};
    Child<SceneObject> backContent{"Back/Content"}, frontContent{"Front/Content"};

    Child<TextLabel> fishName{"Back/Content/Name"};
    Child<SceneObject> known{"Back/Content/Active"}, unknown{"Back/Content/Inactive"};
    Child<SpriteView> water{"Back/Content/Active/Water"};
    Child<TextureView> picture{"Back/Content/Active/Icon"}, outline{"Back/Content/Inactive/Icon"};
    Child<TextLabel> rarity{"Back/Content/Active/Rarity/Value"}, habitat{"Back/Content/Active/Habitat/Value"};
    Child<SceneObject> floats{"Back/Content/Float/Child"};

    Child<SceneObject> caught{"Front/Content/Active"}, notCaught{"Front/Content/Inactive"};
    Child<TextLabel> heaviest{"Front/Content/Active/Record/Value"};
    Child<SceneObject> stars{"Front/Content/Active/Record/Star"}, rewards{"Front/Content/Reward/Grid"};
    Child<TextLabel> leastFee{"Front/Content/Active/Fee/Value1"}, mostFee{"Front/Content/Active/Fee/Value2"};
};

// The book. It has a spread for each row of the Fish table, and blank pages at both ends.
class FishGuidebookWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Fish Guidebook Widget";
    Ref<Template> pageSlotTemplate;
    // The fish to open the book at. 0: the first one with a reward to collect or, if there is none, the first catch.
    int32_t startFishRefID = 0;
    Action<> goBack; // called on closing, to return to the previous screen; null: there is none

    void UpdateView(int32_t startFishRef) { startFishRefID = startFishRef; }
    void RefreshView() { PrepagePages(); }
    void RefreshPage(int32_t fishRef); // refreshes the right-hand page about this fish
    int GetOpenPageIndex() const;      // the leaf whose front is the right page when the book opens
    Ptr<FishGuidebookPageSlot> GetFrontPage(int index) const; // null: there is no such leaf
    Ptr<FishGuidebookPageSlot> GetCurrentFrontPage() const { return GetFrontPage(GetOpenPageIndex()); }
    static int DataSourceIndexToPageIndex(int index) { return index + 1; }

    void OnClickClose() override;
    void OnClickNext() { TurnLeaf(CountTurnedLeaves()); }
    void OnClickPrev() { TurnLeaf(CountTurnedLeaves() - 1); }

protected:
    void OnUpdateView() override { PrepagePages(); }
    void OnUpdateState() override;

private:
    void PrepagePages();
    Ref<Blueprint::Fish> FishAt(int index) const; // null if `index` is out of range
    int CountTurnedLeaves() const;
    bool CanTurn(int leaf) const { return leaf > 0 && leaf < std::ssize(dataSource); }
    void TurnLeaf(int leaf);

    std::vector<Ref<Blueprint::Fish>> dataSource;
    std::vector<Ptr<FishGuidebookPageSlot>> pages;
    Child<TPageOrganizer> pageOrganizer{"Child/Pages"};
    Child<SceneObject> next{"Child/Above/Next"}, previous{"Child/Above/Prev"};
};
