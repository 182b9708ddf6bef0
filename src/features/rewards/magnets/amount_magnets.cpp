#include "features/rewards/magnets/amount_magnets.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/main_hud/main_hud_money.h"
#include "features/main_hud/main_hud_stats.h"
#include "features/main_hud/main_hud_sub_menu.h"
#include "features/main_hud/main_hud_top_menu.h"
#include "features/main_hud/main_hud_widget.h"

COMPONENT(AmountMagnet, Magnet, (valueLabel))
COMPONENT(MagnetCoin, AmountMagnet)
COMPONENT(MagnetCrystal, AmountMagnet)
COMPONENT(MagnetHeart, AmountMagnet)
COMPONENT(MagnetExp, AmountMagnet)
COMPONENT(MagnetSkillExp, AmountMagnet)
COMPONENT(MagnetFame, AmountMagnet)
COMPONENT(MagnetFavor, AmountMagnet)
COMPONENT(MagnetFieldPoint, AmountMagnet)
COMPONENT(MagnetGuildExp, AmountMagnet)
COMPONENT(MagnetGuildRacePoint, AmountMagnet)
COMPONENT(MagnetRaftPoint, AmountMagnet)
COMPONENT(MagnetMission, AmountMagnet)
COMPONENT(MagnetText, AmountMagnet)

void AmountMagnet::SetAmount(int64_t gain) { value = "+" + ToNumberString(gain); }

void AmountMagnet::Start() {
    if (valueLabel) valueLabel->text = value;
    Magnet::Start();
}

bool MagnetCoin::SetUpOn(MainHUDWidget& hud) { return Follow(hud.Get<MainHUDMoney>()->GetCoinTarget()); }

bool MagnetCrystal::SetUpOn(MainHUDWidget& hud) { return Follow(hud.Get<MainHUDMoney>()->GetCrystalTarget()); }

bool MagnetHeart::SetUpOn(MainHUDWidget& hud) { return Follow(hud.Get<MainHUDMoney>()->GetHeartTarget()); }

bool MagnetExp::SetUpOn(MainHUDWidget& hud) { return Follow(hud.Get<MainHUDStats>()->GetExpTarget()); }

bool MagnetSkillExp::SetUpOn(MainHUDWidget& hud) { return FlyTo(PointOf(hud.GetAvatarPicTarget())); }

bool MagnetFame::SetUpOn(MainHUDWidget& hud) { return Follow(hud.Get<MainHUDTopMenu>()->GetRankingTarget()); }

bool MagnetFavor::SetUpOn(MainHUDWidget& hud) { return Follow(hud.Get<MainHUDSubMenu>()->GetFriendTarget()); }

bool MagnetFieldPoint::SetUpOn(MainHUDWidget& hud) { return Follow(hud.Get<MainHUDStats>()->GetFieldPointTarget()); }

bool MagnetGuildExp::SetUpOn(MainHUDWidget& hud) { return Follow(hud.GetAvatarPicTarget()); }

bool MagnetGuildRacePoint::SetUpOn(MainHUDWidget& hud) { return Follow(hud.GetProfileTarget()); }

bool MagnetRaftPoint::SetUpOn(MainHUDWidget& hud) { return FlyTo(PointOf(hud.Get<MainHUDMoney>()->GetHeartTarget())); }

std::optional<Vec2> MagnetMission::Destination() { return targetObj ? AmountMagnet::Destination() : std::nullopt; }
