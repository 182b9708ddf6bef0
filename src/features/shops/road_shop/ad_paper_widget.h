#pragma once
#include "engine/object/template.h"
#include "features/shops/road_shop/ad_page_slot.h"
#include "ui/framework/effects/t_wait_panel.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/t_page_organizer.h"
#include "ui/framework/popups/popup_base_type1.h"

// A paper with adverts for other players' stalls. Tapping an advert takes the player to the stall. At home, they can
// get a new paper once this one has expired, or earlier for crystals.
class AdPaperWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "AdPaper Widget";
    Ref<Template> pageSlotTemplate;
    Child<TPageOrganizer> pageOrganizer{"Child/Pages"};

    void StartAdPaperWidget(); // shows the latest paper
    void VisitTown(Ref<Orvo::RoadShopAdvertPaperItem> advert);

    void OnClickArrowLeft() { TurnPage(/*isNext=*/false); }
    void OnClickArrowRight() { TurnPage(/*isNext=*/true); }
    void OnClickSkipCache();     // gets a new paper for crystals
    void OnClickRefreshButton(); // gets a new paper free of charge, once this one has expired

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    void RequestPaper();
    bool IsBusy() const; // waiting for a paper, or the player is leaving
    void PrepagePages();
    Routine OpenCover();
    void TurnPage(bool isNext);
    int CountTurnedSheets() const;
    void UpdateRefreshTime();

    std::vector<Ptr<AdPageSlot>> pages;
    Child<SceneObject> cover{"Child/Cover"}, left{"Child/Above/Left"}, right{"Child/Above/Right"};
    Child<TWaitPanel> waitPanel{"Child/WaitPanel"};
    Child<SceneObject> refresh{"Child/Refresh"}, refreshFree{"Child/Refresh/Refresh"};
    Child<TTimer> time{"Child/Refresh/Time"};
    Child<PriceView> refreshNow{"Child/Refresh/Button"};
    bool isLeaving = false; // the player is travelling to a stall
};
