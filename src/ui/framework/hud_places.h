#pragma once
#include "engine/object/component.h"

enum class HUDPlace {
    Coins,
    Crystals,
    Hearts,
    Exp,
    FieldPoints,
    Ranking,
    PlayersPicture,
    PlayersCard,
    HostsFavor,
    Friends,
    MailBox,
    HomeDeco,
    FieldDeco,
    Storage,
    ClothBag,
    RandomBox,
    Roses
};

// Finds the parts of the HUD that rewards fly to. An animation gets its target here, so it doesn't need to know about
// the rest of the HUD:
//   if (auto hud = WidgetManager::Instance().Get<HUDPlaces>("Main HUD Widget")) FlyTo(hud->At(HUDPlace::Coins));
class HUDPlaces : public Component {
public:
    virtual Ptr<SceneObject> At(HUDPlace place) const = 0;

    // Shows the place in front of all screens until Lower has been called as often as Raise. This only works for
    // FieldDeco and the places listed after it.
    virtual void Raise(HUDPlace place) = 0;
    virtual void Lower(HUDPlace place) = 0;
    virtual void MoveRaisedBehind(int depth) = 0; // puts the raised places behind this depth, until the next Raise

    virtual bool IsMenuOpen() const = 0; // the open menu replaces everything else in the lower right corner
};
