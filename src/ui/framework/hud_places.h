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

// Where gains land on the HUD. Who lets something fly there asks for the place, and needs to know no more of the HUD:
//   if (auto hud = WidgetManager::Instance().Get<HUDPlaces>("Main HUD Widget")) FlyTo(hud->At(HUDPlace::Coins));
class HUDPlaces : public Component {
public:
    virtual Ptr<SceneObject> At(HUDPlace place) const = 0;

    // Only for those from FieldDeco on: shown over all screens until each Raise has had its Lower.
    virtual void Raise(HUDPlace place) = 0;
    virtual void Lower(HUDPlace place) = 0;
    virtual void StayBelow(int depth) = 0; // all that is raised, until the next Raise

    virtual bool IsMenuOpen() const = 0; // it takes the place of whatever else is in the lower right corner
};
