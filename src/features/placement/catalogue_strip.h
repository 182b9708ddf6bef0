// What the catalogues of the town and of the house share.
#pragma once
#include "ui/framework/popups/card_strip.h"

// It opens where the last one was left.
class CatalogueStrip : public CardStrip {
protected:
    void OnBeginShrink() override;
    std::vector<const char*> PartsAtLeft() const override { return {"Filter", "FactorySkill"}; }

    void RememberScrolling() const;
    void ShowCards(std::vector<Ref<IReuseCellData>> cards); // scrolled as it is remembered
};

// A card. Held, it tells about its thing; dragged upwards, it puts that into the player's hand.
class CatalogueSlot : public UIReuseScrollViewCell {
public:
    void OnPressSlot();
    void OnReleaseSlot(); // also when it shows another thing from now on: the finger came for the last one
    void Update() override;
    void OnDisable() override;

protected:
    virtual bool CanBePulledOut() const = 0;
    virtual void TellWhyNot() {}                   // the player has tried
    virtual std::string ShowDescription() = 0;     // gives the id of the tooltip that it has shown, or nothing
    virtual void BeginPlacing(Vec3 cardPixel) = 0; // the touch goes on in the world

private:
    bool isPressed = false;
    Vec2 screenPos;      // of the press
    float timeDelta = 0; // since then
    std::string shownTooltip;
};
