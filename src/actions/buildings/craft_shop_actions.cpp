// Actions for the craft shop, its keeper and its machines.
#include "actions/buildings/building_actions.h"
#include "actions/people/npc_services.h"
#include "features/craft_shop/craft_design_widget.h"
#include "features/craft_shop/craft_shop_widget.h"
#include "features/level_up/level_lock_widget.h"
#include "requests/town/building_requests.h"
#include "state/data_manager.h"
#include "state/town/shop_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/select_vfx.h"
#include "world/objects/identity.h"

// Enters like BuildingActionEnter, but decides differently: the shop must be in the player's own
// town, while its lock, grade and room aren't checked.
class CraftShopActionEnter final : public TargetActionBaseWithNew<CraftShopActionEnter> {
public:
    CraftShopActionEnter() : TargetActionBaseWithNew(ActionButtonID::BuildingEnter) {}
    void Run() override { BuildingActions::WalkInAndVisit(*Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        if (!tap.IsOfKindInOwnTown(IdentifierType::CraftShop)) return;
        auto shop = DataManager::Instance().GetBuilding<CraftShopData>();
        // Only a shop known to be unfinished is closed. If there is no data for it, the action is
        // still offered.
        if (!shop || !shop->IsUnfinished()) SetActionActive();
    }
};
TARGET_ACTION(CraftShopActionEnter, 42)

class CraftShopActionSelect final : public TargetActionBaseWithNew<CraftShopActionSelect> {
public:
    CraftShopActionSelect() : TargetActionBaseWithNew(ActionButtonID::CraftShopSelect) {}
    // Select() shows the time left, or locks the shop and sends this request once the time is
    // over.
    void Run() override { BuildingActions::Select(*Context(), NetworkHelper::SendCraftShopComplete); }

protected:
    void Decide(const InputTarget& tap) override {
        // Applies in any town. For a visitor, Select() does no more than play the visual effect.
        if (tap.idType() == IdentifierType::CraftShop) SetActionRunAsDefault();
    }
};
TARGET_ACTION(CraftShopActionSelect, 43)

class NpcActionCraftShop final : public TargetActionBaseWithNew<NpcActionCraftShop> {
public:
    NpcActionCraftShop() : TargetActionBaseWithNew(ActionButtonID::CraftShop) {}

    // Opens the design screen for the keeper's service. The keeper is deselected first, so the
    // selection doesn't remain behind the screen.
    void Run() override {
        UIManager::Instance().DeselectObject();
        UIManager::Instance().ChangeToGUIView<CraftDesignWidget>(GUIViewOption::Default);
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (OffersIndoorService(tap, Blueprint::Action::CraftShop)) SetActionActive();
    }
};
TARGET_ACTION(NpcActionCraftShop, 7)

class CraftMakingSelect final : public TargetActionBaseWithNew<CraftMakingSelect> {
public:
    CraftMakingSelect() : TargetActionBaseWithNew(ActionButtonID::CraftMaking) {}

    // The machine reacts visibly to each tap, even while its screen is already open. Only opening
    // the screen depends on the check.
    void Run() override {
        SceneHelper::SelectVFX::Play(Context()->target(), /*multiSelect=*/false);
        if (!WidgetManager::Instance().IsActive(CraftShopWidget::Id))
            UIManager::Instance().ChangeToGUIView<CraftShopWidget>(GUIViewOption::Default);
    }

protected:
    void Decide(const InputTarget& tap) override {
        // A tap opens the machine's screen directly, without a button in between, but only in the
        // player's own town.
        if (tap.IsOfKindInOwnTown(IdentifierType::CraftMaking)) SetActionRunAsDefault();
    }
};
TARGET_ACTION(CraftMakingSelect, 44)

// Handles taps on a machine that isn't available yet, by showing that it is coming soon.
template<ActionButtonID button, IdentifierType machine>
class ComingCraftSelect final : public TargetActionBaseWithNew<ComingCraftSelect<button, machine>> {
public:
    // The base class depends on the template's parameters, so its name has to be written with its
    // arguments here. In the classes above, which aren't templates, the short name is enough.
    ComingCraftSelect() : TargetActionBaseWithNew<ComingCraftSelect>(button) {}

    void Run() override {
        // Context() comes from that dependent base as well, and without this-> the compiler
        // wouldn't look for it there.
        Ptr<SceneObject> target = this->Context()->target();
        SceneHelper::SelectVFX::Play(target, /*multiSelect=*/false);
        WidgetManager::Instance().Show<LevelLockWidget>(target)->SetComingSoon();
    }

protected:
    void Decide(const InputTarget& tap) override {
        // A further machine needs no new class, only an alias with its button and type, and a
        // registration.
        if (tap.IsOfKindInOwnTown(machine)) this->SetActionRunAsDefault();
    }
};
using CraftEvolutionSelect = ComingCraftSelect<ActionButtonID::CraftEvolution, IdentifierType::CraftEvolution>;
using CraftDismantleSelect = ComingCraftSelect<ActionButtonID::CraftDismantle, IdentifierType::CraftDismantle>;
// The aliases are needed here: TARGET_ACTION is a macro, and the comma between the template's
// arguments would split them into two macro arguments.
TARGET_ACTION(CraftEvolutionSelect, 45)
TARGET_ACTION(CraftDismantleSelect, 46)
