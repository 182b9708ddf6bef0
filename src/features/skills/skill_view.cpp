/*
 * Lists the player's skills and raises them. A slot's click opens one of two panels in the shared
 * tooltip: the level-up panel with costs, or the info panel with boosts. Confirming plays a short
 * effect and then sends the request, guarded by the request lock obtained through WidgetBase. The
 * response rebuilds the list and, on success, makes the raised skill's star pulse. The chosen
 * skill is remembered by type rather than by slot, since the rows are filled again in between.
 */
#include "features/skills/skill_view.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/skills/skill_slot.h"
#include "features/skills/skill_widget.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/list_search.h"
#include "requests/shops/skill_purchases.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_base.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(SkillLevelUpPanel, Component)
COMPONENT(SkillView, Component, (), (HideTooltip, OnClickLevelUp, OnClickGoCoinShop, OnClickGoExchange))

static void SetTextAt(Ptr<SceneObject> panel, const std::string& path, std::string text) {
    panel->Find(path)->Get<TextLabel>()->text = std::move(text);
}

// ---- the panel that raises a skill

void SkillLevelUpPanel::ShowLevel(const std::string& column, const SkillStep& step, const Blueprint::Skill& row) {
    // `column` is the path of the half to fill, "Before" or "After". Both use the same icon but
    // take level and boosts from their own row.
    object->Find(column + "/Icon")->Get<TextureView>()->texture = step.Icon();
    SetTextAt(object, column + "/Level", StringUtil::GetLevel(row.SkillLevel));
    SetTextAt(object, column + "/Time/Count", SkillStep::Percent(row.TimeBoostPml) + "%");
    SetTextAt(object, column + "/Exp/Count", SkillStep::Percent(row.ExpBoostPml) + "%");
}

// A cost of 0 hides its view and counts as paid. Otherwise exactly one of the two marks is shown:
// "Check" if the player can pay, "Plus" if not.
bool SkillLevelUpPanel::ShowAndCheckCost(Ptr<PriceView> view, TItem cost) {
    view->SetActive(cost.count > 0);
    if (cost.count == 0) return true;
    view->Set(cost);
    view->object->Find("Check")->SetActive(view->CanPay());
    view->object->Find("Plus")->SetActive(!view->CanPay());
    return view->CanPay();
}

void SkillLevelUpPanel::Show(const SkillStep& step) {
    ShowLevel("Before", step, *step.row);
    // There must be a next level, as `next` is dereferenced here. SkillSlot keeps to this by
    // hiding its level-up button at the last level.
    ShowLevel("After", step, *step.next);
    bool hasCoins = ShowAndCheckCost(coins, TItem::Coins(step.row->CostCoin));
    // CostTicket is optional and must be checked before it is dereferenced.
    bool hasTickets =
        ShowAndCheckCost(tickets, step.row->CostTicket ? TItem::Of(TItemType::Ticket, *step.row->CostTicket) : TItem());
    // Runs after both costs have been shown or hidden, so that the layout reflects what is
    // visible.
    costs->Reposition();

    // A skill can't pass the player's own level: at player level 10, a skill can go from 9 to 10
    // but not from 10 to 11.
    bool hasLevel = step.level < DataManager::Instance().MyAvatar->Level;
    bool lacksOnlyExp = hasLevel && hasCoins && hasTickets && step.Progress() < 1;
    bool isPossible = hasLevel && hasCoins && hasTickets && step.Progress() >= 1;
    // One message is chosen by precedence: a low player level first, then missing coins or
    // tickets, which share a text, and experience only when nothing else is lacking. With too few
    // coins and a progress of 0.5, the player reads about the coins, and the experience bar stays
    // hidden.
    std::string key = "Skill_LevelUp_Possible";
    if (!isPossible) key = hasLevel ? "Skill_Levelup_LowCoin" : "Skill_Levelup_LowLevel";
    if (lacksOnlyExp) key = Format("Skill_Levelup_Low{0}Exp", Name(step.type));
    alert->text = StringUtil::GetUIString(key);
    lackingExp->SetActive(lacksOnlyExp);
    lackingExp->value = step.Progress();
    lackingExpText->text = step.ProgressText();
    button->enableButton = isPossible;
    dot->SetActive(isPossible);
    sparkles->SetActive(false);
}

// ---- the list

void SkillView::ResetSkillView() {
    // An open panel would still show the values from before the refresh.
    HideTooltip();
    // OrEmpty covers a player without a skill list, for whom no rows are shown.
    rows->Fill(OrEmpty(DataManager::Instance().MyAvatar->AvatarSkills), [](Ptr<SceneObject> row, auto& skill) {
        row->name = Name(skill->SkillType);
        row->Get<SkillSlot>()->UpdateView(*skill);
    });
}

void SkillView::HideTooltip() { tooltip->SetActive(false); }

void SkillView::TooltipActive(Ptr<SkillSlot> slot) {
    // OnClickLevelUp has no slot to go by and uses this type.
    selectedSkill = slot->Step().type;
    tooltip->SetActive(true);
    infoPanel->SetActive(false);
    levelUpPanel->SetActive(true);
    levelUpPanel->Show(slot->Step());
}

void SkillView::InfoTooltipActive(Ptr<SkillSlot> slot) {
    const SkillStep& step = slot->Step();
    // Builds text keys such as "Skill_Info_Desc_Farm", if Name gives "Farm" for the type.
    auto key = [&](const std::string& part) { return Format("Skill_Info_{0}_{1}", part, Name(step.type)); };
    tooltip->SetActive(true);
    levelUpPanel->SetActive(false);
    infoPanel->SetActive(true);
    SetTextAt(infoPanel, "Title", StringUtil::GetUIString(key("Title"), std::to_string(step.level)));
    SetTextAt(infoPanel, "Desc", StringUtil::GetUIString(key("Desc")));
    for (auto [boost, perMille] :
        {std::pair<std::string, int>{"Time", step.row->TimeBoostPml}, {"Exp", step.row->ExpBoostPml}}) {
        infoPanel->Find(boost + "/Icon")->Get<SpriteView>()->spriteName =
            GUIUtil::GetSkillBoostSpriteName(step.type, boost);
        SetTextAt(infoPanel, boost + "/Label", StringUtil::GetUIString(key(boost), SkillStep::Percent(perMille)));
    }
    // Both rows and panel use world positions, so the panel lands on the clicked row even though
    // their parents differ.
    infoPanel->SetWorldPosition(slot->object->WorldPosition());
}

// ---- raising

void SkillView::OnClickLevelUp() {
    // Two guards against double clicks: the lock covers a request on its way, and
    // StartUnlessRunning covers the effect before it, when nothing is locked yet.
    if (!WidgetBase::RequestLockOf(object)->IsLocked()) StartUnlessRunning(raising, PlayLevelUp(selectedSkill));
}

// The type is a parameter, so selecting another skill during the half second of the effect doesn't
// change which one is raised.
Routine SkillView::PlayLevelUp(Blueprint::SkillType type) {
    constexpr float effectSeconds = 0.5f;
    levelUpPanel->ShowSparkles();
    YIELD(WaitForSeconds(effectSeconds));
    RaiseSkill(type);
}

void SkillView::RaiseSkill(Blueprint::SkillType type) {
    auto requests = WidgetBase::RequestLockOf(object);
    // The lock is tried again because another request may have taken it during the effect. In that
    // case nothing is sent.
    if (!requests->TryLock()) return;
    NetworkHelper::SendSkillLevelUpgrade(type)->Unlock(requests)->Then(object, [SELF, type](std::string result) {
        // The list is refreshed even after a failure. It must come before the pulse, because
        // UpdateView resets the star's scale and the slot has to be found among the refilled rows.
        ResetSkillView();
        if (result != "Success") return;
        for (auto& slot : rows->object->GetAllInChildren<SkillSlot>())
            if (slot->Step().type == type) slot->PlayLevelUp();
    });
}

void SkillView::OnClickGoCoinShop() {
    HideTooltip();
    Screens::ShowCoinShopWidget();
}

void SkillView::OnClickGoExchange() { object->GetInParents<SkillWidget>()->ChangeTab(SkillWidget::Exchange); }
