/*
 * Fills the cells of the three lists in FactoryFunctionWidget and passes taps on to that screen.
 * Each UpdateView stores the row it is given and the click handlers use it later, so a cell must
 * be filled before it is tapped. The screen is looked up among the cell's parents at the time of
 * the call. A skill cell also depends on the server's time, which decides between an offer and a
 * countdown.
 */
#include "features/factory/factory_function_slots.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "features/factory/factory_function_widget.h"
#include "features/factory/factory_skill_bar.h"
#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/tooltips/tooltip_prop_action.h"
#include "ui/framework/widget_manager.h"

COMPONENT(FactoryFunctionSlot, Component, (), (OnClickSlot, OnPresslot, OnReleaseSlot))
COMPONENT(
    FactoryFunctionSkillSlot, Component, (), (UpdateViewState, OnClickSkillBuy, OnPressIconSlot, OnReleaseIconSlot))
COMPONENT(FactoryFunctionSkinSlot, Component, (), (OnClickSlot))

static Ptr<FactoryFunctionWidget> FunctionScreenOf(Ptr<SceneObject> slot) {
    return slot->GetInParents<FactoryFunctionWidget>();
}

static ResourceHelper::Picture IconOfSkin(Ref<Blueprint::FactorySkin> skin) {
    return skin ? ResourceHelper::GetFactoryIconTextureByName(skin->BundleNumber, skin->Name) : nullptr;
}

// ---- a kind of factory

bool FactoryFunctionSlot::IsLocked() const { return DataManager::Instance().MyAvatar->Level < factoryRef->LevLimit1; }

void FactoryFunctionSlot::UpdateView(Ref<Blueprint::Factory> factory, bool selected) {
    factoryRef = factory;
    // The picture is that of the skin in use for this kind, so the list must be refilled after a
    // change of skin.
    iconTexture->texture = IconOfSkin(FactoryData::SkinOfKind(factory->ID));
    inTownMark->SetActive(DataManager::Instance().GetFactoryCount(factory->ID) > 0);
    name->text = L10N(factory)->ExtName;
    // A locked kind shows the level it requires instead of its name.
    name->SetActive(!IsLocked());
    selectFrame->SetActive(selected);
    lock->SetActive(IsLocked());
    lockLevel->text = StringUtil::GetLevel(factory->LevLimit1);
}

void FactoryFunctionSlot::OnClickSlot() {
    // A locked kind can't be selected, but holding it still shows its tooltip, as OnPresslot has
    // no such check.
    if (!IsLocked()) FunctionScreenOf(object)->OnClickFactorySlot(factoryRef->ID);
}

void FactoryFunctionSlot::OnPresslot() {
    WidgetManager::Instance().Show<TooltipPropAction>()->UpdateView(
        factoryRef->ID, object, IdentifierType::Factory, /*isChangeMode=*/false);
}

void FactoryFunctionSlot::OnReleaseSlot() { WidgetManager::Instance().Hide(TooltipPropAction::Id); }

// ---- a skill

void FactoryFunctionSkillSlot::UpdateView(Ref<Blueprint::FactorySkill> skill) {
    skillRef = skill;
    skillView->SetActive(bool(skill));
    comingSoon->SetActive(!skill);
    // Stops the countdown of the skill shown before. This comes ahead of the return because a cell
    // without a skill must not keep one running either.
    timer->StopTimer();
    if (!skill) return;
    title->text = FactorySkillTip::TextOf(*skill, "Title");
    icon->texture = ResourceHelper::GetFactorySkillTexture(Name(skill->Type));
    duration->text = StringUtil::GetUIString("Factory_Function_Duration",
        StringUtil::GetShortTimeSpanString(Minutes(skill->DurationMinute), /*skipZero=*/true));
    materials->SetItems(TItems().Add(TItemType::Stuff, MaterialsOf(*skill)));
    price->Set(TItem::Coins(skill->Coin));
    UpdateViewState();
}

DateTime FactoryFunctionSkillSlot::EndAt() const {
    for (auto& owned : DataManager::Instance().MyAvatar->FactorySkills)
        if (owned->FactorySkillRefID == skillRef->ID) return owned->EndAt;
    // The default time counts as past, so a skill that the avatar doesn't have is treated like an
    // expired one.
    return {};
}

// Works from the stored skill alone, so it can run again without refilling the cell; once EndAt
// has passed, it brings back the offer. The cell must have a skill, which is why UpdateView
// returns early without one.
void FactoryFunctionSkillSlot::UpdateViewState() {
    bool isRunning = EndAt() > ServerClock->Now();
    // The button appears where the player has just bought the skill, so a second tap out of habit would hit it.
    if (isRunning && !renewalView->ActiveSelf()) UITouches->IgnoreClicksUntilCalm(renewButton);
    buyView->SetActive(!isRunning);
    renewalView->SetActive(isRunning);
    if (!isRunning) return;
    // The seconds are left out from one day upwards: 23 hours left takes the first format, 25
    // hours the second.
    timer->funcStringFormat = [](double seconds) {
        TimeSpan left = Seconds(seconds), day = Minutes(24 * 60);
        return left < day ? StringUtil::GetFullTimeSpanString(left) : StringUtil::GetFullTimeSpanStringExceptSec(left);
    };
    timer->StartTimer(EndAt());
}

void FactoryFunctionSkillSlot::OnClickSkillBuy() {
    // A skill works for one kind of factory, so it isn't sold to a player who has none of that
    // kind.
    if (DataManager::Instance().GetFactoryCount(skillRef->Factory) == 0)
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "Factory_Function_Alert_Skill_Buy");
    // Renewal is determined at the tap, since the skill may have expired after the cell was last
    // updated.
    FunctionScreenOf(object)->OnClickSkillBuy(skillRef, /*isRenew=*/EndAt() > ServerClock->Now());
}

void FactoryFunctionSkillSlot::OnPressIconSlot() { FunctionScreenOf(object)->ShowSkillTolltip(skillRef); }

void FactoryFunctionSkillSlot::OnReleaseIconSlot() { FunctionScreenOf(object)->ShowSkillTolltip(nullptr); }

// ---- a skin

void FactoryFunctionSkinSlot::UpdateView(Ref<Blueprint::FactorySkin> skin) {
    skinRef = skin;
    normal->SetActive(bool(skin));
    comingSoon->SetActive(!skin);
    icon->texture = IconOfSkin(skin);
}

// The "coming soon" cell passes null here, which selects no skin.
void FactoryFunctionSkinSlot::OnClickSlot() { FunctionScreenOf(object)->OnClickSkinSlot(skinRef); }
