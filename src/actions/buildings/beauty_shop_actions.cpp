// Actions for the beauty shop, its hair designer and her chair.
#include "actions/buildings/building_actions.h"
#include "actions/people/npc_services.h"
#include "characters/base/character_helper.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "core/config/game_config.h"
#include "requests/town/building_requests.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/shop_states.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/interiors/indoor_beauty_shop.h"
#include "world/interiors/workshop_interiors.h"
#include "world/objects/identity.h"

using BeautyShopActionEnter = BuildingActionEnter<IdentifierType::BeautyShop>;
// The alias gives the template instance a name of its own, which the registration below and other
// code can use like that of an ordinary class.
TARGET_ACTION(BeautyShopActionEnter, 38)
using BeautyShopActionUpgrade = BuildingActionUpgrade<IdentifierType::BeautyShop>;
TARGET_ACTION(BeautyShopActionUpgrade, 39)
using BeautyShopActionRepair = BuildingActionRepair<IdentifierType::BeautyShop>;
TARGET_ACTION(BeautyShopActionRepair, 40)

class BeautyShopActionSelect final : public TargetActionBaseWithNew<BeautyShopActionSelect> {
public:
    BeautyShopActionSelect() : TargetActionBaseWithNew(ActionButtonID::BeautyShopSelect) {}
    // Passes the request function without calling it, because Select() hands it on only after it
    // has locked the building.
    void Run() override { BuildingActions::Select(*Context(), NetworkHelper::SendBeautyShopComplete); }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::BeautyShop) SetActionRunAsDefault();
    }
};
TARGET_ACTION(BeautyShopActionSelect, 41)

class NpcActionMakeover final : public TargetActionBaseWithNew<NpcActionMakeover> {
public:
    NpcActionMakeover() : TargetActionBaseWithNew(ActionButtonID::Makeover) {}

    // Turns a tap on the chair into a tap on the hair designer. Target and identity are references
    // and are replaced together, so that both describe the same character. A tap on anything else
    // leaves them as they are.
    void FilterTarget(Ptr<SceneObject>& target, Ptr<Identity>& identity) override {
        if (!target || !target->Get<BeautyShopChair>()) return;
        // If no designer is found, the chair simply stays the target.
        if (auto designer = NPCManager::Instance().GetNPC(GameConfig::Contents::NpcRefID_HairDesigner)) {
            target = designer->object;
            // Has to follow the line above, because it reads the identity from the new target.
            identity = target->Get<Identity>();
        }
    }

    // Prepares the room, then seats the player on the room's own seat, and opens the beauty shop
    // state last. The room is used without a null test, so this relies on the check in Decide().
    void Run() override {
        UIManager::Instance().DeselectObject();
        auto room = BeautyShopInteriorController::CurrentRoom();
        room->UpdateWalls(/*playerSits=*/true);
        auto player = StateSteps::PlayersCharacter();
        CharacterHelper::SitForMakeover(player, room->seat->Get<TraitPropActionPoint>());
        UIManager::Instance().ChangeState(New<UIStateBeautyShop>());
    }

protected:
    void Decide(const InputTarget& tap) override {
        // Without a current beauty shop room, the service isn't offered at all.
        if (BeautyShopInteriorController::CurrentRoom()) DecideIndoorService(*this, tap, Blueprint::Action::Makeover);
    }
};
TARGET_ACTION(NpcActionMakeover, 15)
