/*
 * Lets code that knows only HUDPlaces find and highlight parts of the main HUD. At turns a place
 * into its object through the getters of the widget and its menus. Raise and Lower hand FieldDeco
 * to the widget and the other places to the sub menu. No state is kept here, so callers have to
 * pair the calls.
 */
#include "engine/object/component_type.h"
#include "features/main_hud/hud_layers.h"
#include "features/main_hud/main_hud_money.h"
#include "features/main_hud/main_hud_stats.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_top_menu.h"
#include "features/main_hud/main_hud_widget.h"
#include "ui/framework/hud_places.h"

class MainHUDPlaces final : public HUDPlaces {
public:
    Ptr<SceneObject> At(HUDPlace place) const override;
    void Raise(HUDPlace place) override;
    void Lower(HUDPlace place) override;
    void MoveRaisedBehind(int depth) override;
    bool IsMenuOpen() const override { return Get<MainHUDSubMenu>()->IsActive(); }
};

COMPONENT(MainHUDPlaces, Component)

Ptr<SceneObject> MainHUDPlaces::At(HUDPlace place) const {
    auto hud = Get<MainHUDWidget>();
    switch (place) {
    case HUDPlace::Coins: return hud->GetMoney()->GetCoinTarget();
    case HUDPlace::Crystals: return hud->GetMoney()->GetCrystalTarget();
    case HUDPlace::Hearts: return hud->GetMoney()->GetHeartTarget();
    case HUDPlace::Exp: return hud->GetStats()->GetExpTarget();
    case HUDPlace::FieldPoints: return hud->GetStats()->GetFieldPointTarget();
    case HUDPlace::Ranking: return hud->GetTopMenu()->GetRankingTarget();
    case HUDPlace::PlayersPicture: return hud->GetAvatarPicTarget();
    case HUDPlace::PlayersCard: return hud->GetProfileTarget();
    case HUDPlace::HostsFavor: return hud->GetResidentFavorTarget();
    case HUDPlace::Friends: return hud->GetSubMenu()->GetFriendTarget();
    case HUDPlace::MailBox: return hud->GetSubMenu()->GetMailBoxTarget();
    case HUDPlace::HomeDeco: return hud->GetHomeDecoTarget();
    case HUDPlace::FieldDeco: return hud->GetFieldDecoTarget();
    case HUDPlace::Storage: return hud->GetSubMenu()->GetStorageTarget();
    case HUDPlace::ClothBag: return hud->GetSubMenu()->GetClothBagTarget();
    case HUDPlace::RandomBox: return hud->GetSubMenu()->GetRandomBoxTarget();
    case HUDPlace::Roses: return hud->GetSubMenu()->GetRoseTarget();
    }
    // The switch has no default, so a compiler can warn about a place without a case. Such a place
    // ends up here.
    return nullptr;
}

// The widget counts its attachments, so each Raise of FieldDeco needs its own Lower: after two
// raises, the first Lower doesn't yet slide the corner away.
void MainHUDPlaces::Raise(HUDPlace place) {
    if (place == HUDPlace::FieldDeco)
        Get<MainHUDWidget>()->AttachDecoFX();
    else
        Get<MainHUDSubMenu>()->AttachSubMenuFX(At(place));
}

void MainHUDPlaces::Lower(HUDPlace place) {
    // Has to branch just as Raise does, otherwise the attachment would be undone in the wrong
    // menu.
    if (place == HUDPlace::FieldDeco)
        Get<MainHUDWidget>()->DetachDecoFX();
    else
        Get<MainHUDSubMenu>()->DetachSubMenuFX(At(place));
}

void MainHUDPlaces::MoveRaisedBehind(int depth) {
    // Which group was raised isn't stored here, so both are lowered.
    for (auto& part : {Get<MainHUDWidget>()->GetLBTarget(), Get<MainHUDSubMenu>()->subMenu})
        HUDLayers::LowerBelow(part, depth);
}
