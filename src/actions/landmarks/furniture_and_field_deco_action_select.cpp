// A tap on a decoration, a piece of furniture or a facility plays its effect and shows its name. If it has a free
// place, the player sits, lies or plays on it.
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/presence/character_net_sync.h"
#include "characters/presence/route_replays.h"
#include "characters/states/props/prop_places.h"
#include "core/game/game_manager.h"
#include "features/quests/quest_manager.h"
#include "protocol/facility.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "requests/social/peer_routes.h"
#include "state/data_manager.h"
#include "state/production/artifact_data.h"
#include "state/production/facility_data.h"
#include "state/town/house_data.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/action_points/trait_prop_action_point_lie.h"
#include "world/action_points/trait_prop_action_point_sit.h"
#include "world/buildings/facility_manager.h"
#include "world/effects/select_vfx.h"
#include "world/effects/trait_prop_fx_dice.h"
#include "world/effects/trait_prop_fx_touch.h"
#include "world/interiors/furniture_manager.h"
#include "world/objects/identity.h"

namespace {
// Looks under the object for an effect of its own, in a fixed order: dice, then the touch
// animation, then the animation sequence. The first one found is played and the rest are ignored.
// An object with none of them gets the general selection effect once.
void PlayTouchEffect(Ptr<SceneObject> thing) {
    UIManager::Instance().DeselectObject();
    Ptr<TraitPropFX> effect = thing->GetInChildren<TraitPropFXDice>();
    if (!effect) effect = thing->GetInChildren<TraitPropFXAnimTouch>();
    if (!effect) effect = thing->GetInChildren<TraitPropFXAnimSeqTouch>();
    if (effect)
        effect->Play();
    else
        SceneHelper::SelectVFX::PlayOnce(thing);
}

template<class Tooltip> Ptr<Tooltip> ShowAnew() {
    // Hiding first makes a tooltip that is still open from an earlier tap appear again for the new
    // object.
    WidgetManager::Instance().Hide(Tooltip::Id);
    return WidgetManager::Instance().Show<Tooltip>();
}

// ---- getting onto a prop

void TellPeersOfUse(InstanceID thing, Ptr<TraitPropActionPoint> prop, int64_t syncID) {
    using namespace NetworkHelper::P2P;
    // Takes the three variants of one message and calls the one that fits the prop's type. A prop
    // that is neither a seat nor a place to lie counts as one to play on. For example, a field
    // decoration to lie on ends up as SendFieldDecoLie(syncID, thing.No).
    auto send = [&](auto sit, auto lie, auto play) {
        (As<TraitPropActionPointSit>(prop) ? sit : As<TraitPropActionPointLie>(prop) ? lie : play)(syncID, thing.No);
    };
    if (thing.Type == IdentifierType::FieldDeco)
        send(SendFieldDecoSit, SendFieldDecoLie, SendFieldDecoPlay);
    else if (thing.Type == IdentifierType::Facility)
        send(SendFacilitySit, SendFacilityLie, SendFacilityPlay);
    else
        send(SendFurnitureSit, SendFurnitureLie, SendFurniturePlay);
}

// Runs at the end of every walk to a prop, whether the player has arrived or the walk was
// canceled.
void EndSelection(Ptr<SceneObject> thing) {
    // DeselectObject doesn't stop the effect, because PlayTouchEffect has already deselected the object.
    SceneHelper::SelectVFX::Stop(thing);
    auto& ui = UIManager::Instance();
    auto selected = ui.GetSelectedTarget();
    // If the player has selected something else during the walk, its menu stays open.
    if (!selected || selected == thing) ui.DeselectObject();
}

// Reserves a place, walks to it and then changes the player's state. The place is reserved before
// the walk, so each way out has to deal with it: onCanceled gives it back, while a successful
// arrival keeps it for the new state.
void WalkOntoProp(Ptr<Identity> thing, Ptr<TraitPropActionPoint> prop) {
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    auto startPoint = ReservePlaceOn(player, prop);
    // Without a free place there is no walk. This also ends the retries from onReached once the
    // prop is full.
    if (!startPoint) return PlayTouchEffect(thing->object);

    // The object is copied out of `thing` here, and onReached copies the ID too, because `thing`
    // may be gone when the walk ends. The retry is the one step that still needs it, and it checks
    // it first.
    auto onCanceled = [player, object = thing->object] {
        EndSelection(object);
        player->UnoccupyProp();
    };
    auto onReached = [=, object = thing->object, id = thing->ID()] {
        // The old reservation has to be released before the new attempt, which reserves a place
        // afresh and walks to the prop's current position. If the prop is no longer active, the
        // player just stays where they are.
        if (!player->StillOccupies(prop)) { // the prop was moved, or another player has taken the place
            onCanceled();
            if (thing && GOHelper::IsActive(prop)) WalkOntoProp(thing, prop);
            return;
        }
        // Peers are told after the check above, so a walk that was canceled or has to be retried
        // sends them nothing.
        if (GameManager->NetSync == NetSyncMode::Multi)
            TellPeersOfUse(id, prop, player->Get<CharacterNetSync>()->GetCurrentSyncID());
        EndSelection(object);
        player->ChangeState(NewStateOfGettingOn(prop, startPoint, /*onSettled=*/nullptr, /*onCanceled=*/nullptr));
    };
    // This effect is ended by EndSelection, which both callbacks call. A retry therefore stops it
    // and starts it again.
    SceneHelper::SelectVFX::Play(thing->object, /*multiSelect=*/false);
    player->MoveToTransform(startPoint, /*turnToBackward=*/false, onReached, onCanceled);
}

// ---- furniture and facilities

void OpenClosetOrTooltip(const FurnitureController& piece) {
    auto& model = piece.Object->GetModelName();
    // The search is case-sensitive, so both spellings are tested. In another player's town, a
    // closet gets the same tooltip as other furniture.
    bool isCloset = model.find("closet") != model.npos || model.find("Closet") != model.npos;
    if (isCloset && DataManager::Instance().IsInMyTown())
        UIManager::Instance().ChangeToGUIView("Closet Cabinet Widget", GUIViewOption::Default);
    else
        ShowAnew<TooltipFurnitureItem>()->UpdateView(piece.Data->FurnitureRef->ID, piece.GetSceneObject());
}

// In the player's own town, a use counts for quests. Elsewhere, the facility itself reports that
// it was played on.
void ReportFacilityUse(int64_t no) {
    auto facility = FacilityManager::Instance().Ctrls.GetOrNull(no);
    if (DataManager::Instance().IsInMyTown())
        QuestManager::Instance().OnFacilityUsed(no, facility->RefId());
    else
        facility->ReportAttractionPlay();
}

// Decide filters the taps and Run carries them out. Run first gives the response that every usable
// object gets, which is an effect and a tooltip or the closet's screen, and starts the walk last.
class FurnitureAndFieldDecoActionSelect final : public TargetActionBaseWithNew<FurnitureAndFieldDecoActionSelect> {
public:
    FurnitureAndFieldDecoActionSelect() : TargetActionBaseWithNew(ActionButtonID::FurnitureAndFieldDecoSelect) {}

    void Run() override {
        auto thing = Context()->identity();
        InstanceID id = thing->ID();
        auto holder = FindProp(id);
        // Decide lets mannequins through, but here a tap on one does no more than clear the
        // selection.
        if (!holder || id.Type == IdentifierType::Mannequin) return UIManager::Instance().DeselectObject();
        // Has to come before the next two steps, which look up the action point and the effects
        // that belong to the model.
        holder->EnsureModelLoaded();
        auto prop = holder->GetTraitPropActionPoint();
        PlayTouchEffect(thing->object);

        // Field decorations and facilities have no entry among the furniture controllers, so they
        // take the other branch. With a PlaceHeight of 0 the furniture keeps its action point;
        // with 1 it loses it, and the tap ends after the tooltip.
        if (auto piece = At(FurnitureManager::Instance().Ctrls, id)) {
            if (piece->Data->PlaceHeight > 0) prop = nullptr; // it stands on a table, where nobody can sit
            OpenClosetOrTooltip(*piece);
        } else
            ShowAnew<TooltipOutdoorProp>()->UpdateView(thing->refID, thing->object, id.Type);
        // Reported on the tap itself, so it counts even if no place is free or the walk is
        // canceled.
        if (id.Type == IdentifierType::Facility) ReportFacilityUse(id.No);
        if (prop) WalkOntoProp(thing, prop);
    }

protected:
    // While the player occupies a prop, taps on other props aren't taken here. Mannequins are
    // exempt.
    void Decide(const InputTarget& tap) override {
        if (!CanBeUsed(tap.ID())) return;
        if (tap.idType() == IdentifierType::Mannequin ||
            !AvatarManager::Instance().GetPlayerCharacter()->GetOccupyingProp())
            SetActionRunAsDefault();
    }

private:
    // Rejects tiles, unfinished facilities and carpets, and also IDs that have no data or
    // controller.
    static bool CanBeUsed(InstanceID id) {
        if (id.Type == IdentifierType::FieldDeco) {
            auto deco = At(DataManager::Instance().FieldDecos, id.No);
            return deco && !deco->IsKindOfTile;
        }
        if (id.Type == IdentifierType::Facility) {
            auto facility = At(DataManager::Instance().Facilities, id.No);
            return facility && !facility->IsUnfinished();
        }
        // Reached by every type other than the two above, including mannequins, which therefore
        // need a furniture controller too.
        auto piece = At(FurnitureManager::Instance().Ctrls, id);
        return piece && piece->Data->FurnitureRef->Placement != 0; // 0: a carpet
    }
};
}
TARGET_ACTION(FurnitureAndFieldDecoActionSelect, 57)
