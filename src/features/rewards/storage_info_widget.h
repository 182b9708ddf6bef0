#pragma once
#include "engine/ui/controls.h"
#include "ui/framework/popups/popup_base_tooltip.h"

// Shows how full the silo or the barn is while goods are flying there. It counts up as they land, first for one of the
// two, then for the other, and then hides itself.
class StorageInfoWidget final : public PopupBaseTooltip {
public:
    static constexpr char Id[] = "Storage Info Widget";
    static Ptr<StorageInfoWidget> FindOrShow();

    void AddFX(bool isSeed, int64_t fxID); // call this when goods start flying to the silo or the barn

protected:
    void OnUpdateView() override { UpdateQtys(); }
    void OnUpdateState() override;

private:
    void BeginCount(bool isSeed);
    void Count();
    void UpdateQtys();

    Child<SpriteView> icon{"Child/Icon"};
    Child<SlideBar> gauge{"Child/Gage"};
    Child<TextLabel> text{"Child/Gage/Rate"};
    std::vector<int64_t> seedIDs, stuffIDs;
    bool showsSeed = false;
    bool isCounting = false;
    int capacity = 0;
    float progressValue = 0;
    double hideAt = 0; // when to hide, in unscaled time; set when a count has ended
};
