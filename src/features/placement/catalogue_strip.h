// What the catalogues of the town and of the house share.
#pragma once
#include "ui/framework/lists/ui_reuse_grid.h"
#include "ui/framework/popups/popup_base_slide_v.h"

// A row of cards that slides up from the bottom of the screen, which it spans. It opens where the last one was left.
class CatalogueStrip : public PopupBaseSlideV {
protected:
    void OnSetupViewTransform() override;
    void OnBeginExpand() override;
    void OnBeginShrink() override;

    void RememberScrolling() const;
    void ShowCards(std::vector<Ref<IReuseCellData>> cards); // scrolled as it is remembered

    Child<UIReuseGrid> uiGrid{"Child/Views/Slots"};

private:
    void SpanScreen();
};

// A card. Held, it tells about its thing; dragged upwards, it puts that into the player's hand.
class CatalogueSlot : public UIReuseScrollViewCell {
public:
    void OnPressSlot();
    void OnReleaseSlot();
    void Update() override;
    void OnDisable() override;

protected:
    virtual bool CanBePulledOut() const = 0;
    virtual std::string ShowDescription() = 0;     // gives the id of the tooltip that it has shown, or nothing
    virtual void BeginPlacing(Vec3 cardPixel) = 0; // the touch goes on in the world

private:
    bool isPressed = false;
    Vec2 screenPos;      // of the press
    float timeDelta = 0; // since then
    std::string shownTooltip;
};
