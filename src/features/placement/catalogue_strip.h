// Shared by the catalogues for the town and the house.
#pragma once
#include "ui/framework/popups/card_strip.h"

// Base of the catalogues for the town and the house. They share one scroll position, kept while they are closed.
class CatalogueStrip : public CardStrip {
protected:
    void OnBeginShrink() override;
    std::vector<const char*> PartsAtLeft() const override { return {"Filter", "FactorySkill"}; }

    void SaveScrollPosition() const;
    void ShowCards(std::vector<Ref<IReuseCellData>> cards); // restores the scroll position
};

// A card in a catalogue. Holding it shows a description. Dragging it upwards starts placing what it shows.
class CatalogueSlot : public UIReuseScrollViewCell {
public:
    void OnPressSlot();
    // Ends the press and hides the description, for example because the card is reused for another item.
    void OnReleaseSlot();
    void Update() override;
    void OnDisable() override;

protected:
    virtual bool CanBePlaced() const = 0;
    virtual void ExplainWhyNotPlaceable() {}
    virtual std::string ShowDescription() = 0;     // returns the tooltip's ID, or an empty string
    virtual void BeginPlacing(Vec3 cardPixel) = 0; // the object then follows the finger that has dragged the card

private:
    bool isPressed = false;
    Vec2 screenPos;      // where the press began
    float timeDelta = 0; // seconds since the press began
    std::string shownTooltip;
};
