/*
 * Chooses targets and landing effects for magnets that carry one icon. The simple ones only name a
 * HUD place. MagnetGuildRaceTask separates showing its card from its flight, and MagnetGem
 * bypasses the HUD, looks up the score widget in FindTarget and asks it for a position in
 * Destination.
 */
#include "features/rewards/magnets/badge_magnets.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/town_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/hud_places.h"
#include "ui/framework/landing_place.h"
#include "ui/framework/pictures/guild_emblem_view.h"
#include "ui/framework/pictures/race_order_picture.h"
#include "ui/framework/widget_manager.h"

COMPONENT(MagnetMailBox, Magnet)
COMPONENT(MagnetHeadFrame, Magnet)
COMPONENT(MagnetEmblem, Magnet)
COMPONENT(MagnetRaftLine, Magnet)
COMPONENT(MagnetGuildRaceTask, Magnet)
COMPONENT(MagnetGem, Magnet)

bool MagnetMailBox::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::MailBox)); }

bool MagnetHeadFrame::FindTarget() {
    // The corner is used only if the base search fails. Coordinates start at the screen's centre,
    // so half sizes of 640 and 360 give (-640, 360).
    return Magnet::FindTarget() || FlyTo({-GUIUtil::GetUIScreenHalfWidth(), GUIUtil::GetUIScreenHalfHeight()});
}

bool MagnetHeadFrame::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::HostsFavor)); }

void MagnetEmblem::SetEmblem(Ref<Orvo::GuildEmblem> emblem) {
    iconTransform->GetInChildren<GuildEmblemView>()->UpdateView(emblem);
}

bool MagnetEmblem::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::Exp)); }

bool MagnetRaftLine::FindTargetOnHud(HUDPlaces& hud) { return Follow(hud.At(HUDPlace::Hearts)); }

// ---- a task of the race

void MagnetGuildRaceTask::UpdateView(int orderRef) {
    // With an unknown orderRef the picture and labels keep their content, but the intro still
    // plays.
    if (auto order = Row<Blueprint::GuildRaceOrder>(orderRef)) {
        picture->texture = PictureOfRaceOrder(*order);
        exp->text = ToNumberString(order->GuildExp);
        points->text = ToNumberString(order->OrderScore);
    }
    StartRoutine(Intro());
}

// Call UpdateView first, since it fills the card and plays the intro; Appear is empty in this
// class.
void MagnetGuildRaceTask::PlayEffect() { StartRoutine(Play()); }

std::optional<Vec2> MagnetGuildRaceTask::Destination() { return targetObj ? Magnet::Destination() : std::nullopt; }

void MagnetGuildRaceTask::OnLanded() {
    // Once the race's screen is closed, the whole base landing is skipped, including the handler.
    if (WidgetManager::Instance().Find("Guild Race Widget")) Magnet::OnLanded();
}

// ---- a gem

bool MagnetGem::FindTarget() {
    // Kept for Destination. If the widget isn't open, the search reports failure.
    score = WidgetManager::Instance().Get<LandingPlace>("LemurGame MyScore Widget");
    return bool(score);
}

std::optional<Vec2> MagnetGem::Destination() {
    // The widget can close after FindTarget has succeeded, so it is tested again.
    if (!score) return std::nullopt;
    return GUIUtil::UIWorldToUIScreenPoint(score->PlaceFor(gemRefID)->WorldPosition());
}

void MagnetGem::OnLanded() {
    // The base landing comes first, so its handler has run before the score's effect fires.
    Magnet::OnLanded();
    auto game = DataManager::Instance().Town->LemurGame;
    // IDs 1 to 4 each fire their own stream; another value, such as the initial 0, fires none.
    switch (gemRefID) {
    case 1: return game->MyGem1FxFire.OnNext({});
    case 2: return game->MyGem2FxFire.OnNext({});
    case 3: return game->MyGem3FxFire.OnNext({});
    case 4: return game->MyGem4FxFire.OnNext({});
    }
}
