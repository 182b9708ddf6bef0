#pragma once
#include "state/avatar/storage_data.h"
#include "ui/framework/tooltips/tooltip.h"

// Describes goods, clothes, furniture or a ticket: what it is, how many the player has, and the level that it needs. It
// closes automatically after a moment, but not while the player is pressing its target. If the tables don't have the
// row, it doesn't appear at all.
class TooltipStorageItem final : public Tooltip {
public:
    static constexpr char Id[] = "Tooltip Storage Item";

    // isShowShortCut: for goods that the player's town makes, adds a button that leads to where they are made.
    void UpdateView(int refId, Ptr<SceneObject> target, StorageType type, bool isShowShortCut);
    void UpdateViewHideCount(int refId, Ptr<SceneObject> pressed, StorageType type, bool shortCut) {
        UpdateView(refId, pressed, type, shortCut);
    }
    void UpdateViewShowCount(int refId, Ptr<SceneObject> pressed, StorageType type, bool shortCut) {
        UpdateView(refId, pressed, type, shortCut);
    }
    void OnClickShortCut();

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    bool OffersShortCut() const;
    void UpdateInteriorPoints();

    Child<Element> frame{"Child/frame"};
    Child<SceneObject> layout{"Child/layout"};
    Child<TextLabel> name{"Child/layout/body/name"}, description{"Child/layout/body/desc"};
    Child<SceneObject> pointRow{"Child/layout/body/interior_point"}, costRow{"Child/layout/body/interior_cost"};
    Child<TextLabel> points{"Child/layout/body/interior_point/label"}, cost{"Child/layout/body/interior_cost/label"};
    Child<TextLabel> have{"Child/layout/tail/have"}, level{"Child/layout/tail/locked/value"};
    Child<SceneObject> locked{"Child/layout/tail/locked"}, shortCut{"Child/layout/tail/shortcut"};
    StorageType storageType = StorageType::Stuff;
    int refID = 0;
    bool isShowShortCut = false;
};
