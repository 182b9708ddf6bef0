/*
 * Registers samples that show notices and magnets with fixed values. Most magnets start in the
 * middle of the screen, through SampleMagnet, which shows the HUD first, or SampleMagnetToSlot,
 * which provides a slot as the target. The samples fill in the fields right after spawning,
 * because Start and Play read them later.
 */
#include "core/resources/resource_helper.h"
#include "engine/render/image.h"
#include "features/rewards/floating_notices.h"
#include "features/rewards/floating_pond_message.h"
#include "features/rewards/magnets/amount_magnets.h"
#include "features/rewards/magnets/badge_magnets.h"
#include "features/rewards/magnets/item_magnets.h"
#include "jobs/changes/reward_flights.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/framework/widget_manager.h"

SAMPLE("Floating Message") { WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_StorageFull"); }

SAMPLE("Floating Follower") { WidgetManager::Instance().Show<FloatingFollower>()->PlayWithMsg("Maple"); }

SAMPLE("Floating Visitor") {
    WidgetManager::Instance().Show<FloatingVisitor>()->PlayWithMsg("Maple", /*avatarId=*/7, /*isLeave=*/false);
}

SAMPLE("Floating Pond Message") {
    auto prompt = WidgetManager::Instance().Create(FloatingPondMessage::Id, FloatingPondMessage::Id);
    prompt->Get<FloatingPondMessage>()->Play(PondAlertMessageType::Idle, "PondFishing_Alert_Ready");
}

// ---- magnets: from the middle of the screen to the HUD

template<class Kind> static Ptr<Kind> SampleMagnet() {
    // Magnet::FindTarget looks for this widget by name. Without it, a magnet that needs the HUD
    // would have no destination and would land at once.
    WidgetManager::Instance().Show("Main HUD Widget");
    return Magnet::Spawn<Kind>(Vec2());
}

// Like SampleMagnet, but for magnets that fly within a screen.
template<class Kind> static Ptr<Kind> SampleMagnetToSlot() {
    auto magnet = Magnet::Spawn<Kind>(Vec2());
    // targetObj takes precedence over the HUD, so no HUD is needed here. It can be set after
    // Spawn, because only Play reads it.
    magnet->targetObj = SampleThings::ShowSlot(TItem::Coins(1), {400, 200, 0});
    return magnet;
}

SAMPLE("Magnet Coin") { SampleMagnet<MagnetCoin>()->SetAmount(1200); }
// The delays stagger the three gains by 0.7 seconds each, and the different positions keep them
// from starting on top of each other.
SAMPLE("Magnet Coin: a whole response") {
    WidgetManager::Instance().Show("Main HUD Widget");
    Jobs::SpawnExpFX({-50, 50}, /*startDelayInSec=*/0, 12);
    Jobs::SpawnCoinFX({50, 50}, /*startDelayInSec=*/0.7f, 80);
    Jobs::SpawnStorageFX({0, 50}, /*startDelayInSec=*/1.4f, SampleThings::Milk, 2, /*isRareEffect=*/false);
}
SAMPLE("Magnet Crystal") { SampleMagnet<MagnetCrystal>()->SetAmount(5); }
SAMPLE("Magnet Heart") { SampleMagnet<MagnetHeart>()->SetAmount(3); }
SAMPLE("Magnet Exp") { SampleMagnet<MagnetExp>()->SetAmount(16); }
SAMPLE("Magnet Skill Exp") { SampleMagnet<MagnetSkillExp>()->SetAmount(4); }
SAMPLE("Magnet Fame") { SampleMagnet<MagnetFame>()->SetAmount(20); }
SAMPLE("Magnet Favor") { SampleMagnet<MagnetFavor>()->SetAmount(2); }
SAMPLE("Magnet FieldPoint") { SampleMagnet<MagnetFieldPoint>()->SetAmount(30); }
SAMPLE("Magnet Guild Exp") { SampleMagnet<MagnetGuildExp>()->SetAmount(50); }
SAMPLE("Magnet Guild Race Point") { SampleMagnet<MagnetGuildRacePoint>()->SetAmount(120); }
SAMPLE("Magnet RaftPoint") { SampleMagnet<MagnetRaftPoint>()->SetAmount(8); }
// The value of this kind is text, so it is assigned directly instead of through SetAmount.
SAMPLE("Magnet Mission") { SampleMagnetToSlot<MagnetMission>()->value = "10"; }
SAMPLE("Magnet Text") { SampleMagnetToSlot<MagnetText>()->SetAmount(25); }

SAMPLE("Magnet MailBox") { SampleMagnet<MagnetMailBox>(); }
SAMPLE("Magnet HeadFrame") { SampleMagnet<MagnetHeadFrame>(); }
SAMPLE("Magnet Emblem") { SampleMagnet<MagnetEmblem>(); }
SAMPLE("Magnet RaftLine") { SampleMagnet<MagnetRaftLine>(); }
SAMPLE("Magnet Guild Race Task") { SampleMagnetToSlot<MagnetGuildRaceTask>()->UpdateView(/*orderRef=*/1); }

SAMPLE("Magnet Item") {
    auto magnet = SampleMagnet<MagnetItem>();
    // Whether the carrot is highlighted depends on the rarity in its table row.
    magnet->SetStuff(SampleThings::Carrot, /*showsRarity=*/true);
    magnet->value = 4;
}

SAMPLE("Magnet Item: rare") {
    auto magnet = SampleMagnet<MagnetItem>();
    auto plank = ResourceHelper::GetStuffIconTextureById(SampleThings::Plank);
    // Passes the rarity directly, so the highlight doesn't depend on the table. Any value but
    // Undefined turns it on.
    magnet->SetItemTexture(plank, Blueprint::StuffType::Barn, Blueprint::StuffRare::ExpandRare);
    magnet->value = 1;
}

SAMPLE("Magnet Equipment") {
    auto magnet = SampleMagnet<MagnetEquipment>();
    auto isPrecious = [](auto& row) { return row.Grade == Blueprint::EquipmentGrade::S; };
    // Takes the ID of a row with grade S, so the table must contain one.
    magnet->SetEquipment(FindRow<Blueprint::Equipment>(isPrecious)->ID);
    // SetEquipment doesn't set this, so the highlight has to be requested. value stays 0, and no
    // count is shown.
    magnet->rewardEffect = true;
}

// A single decoration already shows "+1", because this kind shows any count above 0.
SAMPLE("Magnet FieldDeco") { SampleMagnet<MagnetFieldDeco>()->value = 1; }
// Two pieces, because furniture hides a count of 1. No furniture is set, so the description is
// empty and only the pause of 1.5 seconds remains.
SAMPLE("Magnet Furniture") { SampleMagnet<MagnetFurniture>()->value = 2; }

SAMPLE("Magnet Ticket") {
    auto magnet = SampleMagnet<MagnetTicket>();
    // The type in the ticket's row decides which HUD button it flies to.
    magnet->SetTicket(SampleThings::GachaTicket);
    magnet->value = 2;
}

SAMPLE("Magnet Ticket: a design") {
    auto magnet = SampleMagnet<MagnetTicket>();
    // This type gets the plain paper, the description for designs and the highlight, and then
    // flies to the storage button.
    magnet->SetItemTexture(ResourceHelper::GetItemIconTextureByName("Chair"), Blueprint::TicketType::CraftDesign_F);
    magnet->value = 1;
}
