/*
 * Gives magnets that carry an amount their text and their place on the HUD. SetAmount formats the
 * gain, Start copies it to the label and then hands over to Magnet::Start, and the FindTargetOnHud
 * overrides choose where to fly. MagnetMission and MagnetText name no HUD place and are given a
 * target through SetTargetTransform instead.
 */
#include "features/rewards/magnets/amount_magnets.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "ui/framework/hud_places.h"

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

// Call SetAmount before this runs: the label is filled only here, so a later call would change
// value but not the text on screen.
void AmountMagnet::Start() {
    if (valueLabel) valueLabel->text = value;
    Magnet::Start();
}

bool MagnetCoin::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::Coins)); }

bool MagnetCrystal::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::Crystals)); }

bool MagnetHeart::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::Hearts)); }

bool MagnetExp::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::Exp)); }

// Hands over a point computed once, at this call, whereas Follow receives the HUD element itself.
// MagnetGuildExp follows the same picture.
bool MagnetSkillExp::FindTargetOnHud(HUDPlaces& hud) { return FlyTo(ScreenPointOf(hud.At(HUDPlace::PlayersPicture))); }

bool MagnetFame::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::Ranking)); }

bool MagnetFavor::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::Friends)); }

bool MagnetFieldPoint::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::FieldPoints)); }

bool MagnetGuildExp::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::PlayersPicture)); }

bool MagnetGuildRacePoint::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::PlayersCard)); }

// Shares the hearts' place with MagnetHeart, but flies to a point computed at this call.
bool MagnetRaftPoint::FindTargetOnHud(HUDPlaces& hud) { return FlyTo(ScreenPointOf(hud.At(HUDPlace::Hearts))); }

// The target is tested at each call, because it can be destroyed during the flight.
std::optional<Vec2> MagnetMission::Destination() { return targetObj ? AmountMagnet::Destination() : std::nullopt; }
