/*
 * Shows the step from the current grade to the next and carries it out. Nothing is cached: the
 * popup reads the grades and the barn anew each time, and checks ShouldClose before it uses the
 * next grade. Buying with crystals locks the barn and, on success, goes on to
 * OnClickUpgradeConfirm, which takes the lock again for the upgrade itself. A second popup then
 * shows both capacities.
 */
#include "features/guild/storage/guild_storage_upgrade_widget.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/guild/storage/guild_storage_grades.h"
#include "features/storage/upgrade_materials.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/guild.h"
#include "protocol/guild_storage.h"
#include "requests/guild/guild_goods_requests.h"
#include "requests/town/material_requests.h"
#include "state/avatar/shortfall.h"
#include "state/guild/guild_data.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(GuildStorageUpgradeWidget, PopupBaseType1, (), (OnClickCrystal, OnClickUpgradeConfirm))
COMPONENT(GuildExpandCompleteWidget, PopupBaseType1)

static Ref<StorageStuffData> BarnOfOfficer() { return SiloOrBarn(/*isSeed=*/false); }
// Dereferences the next grade without a check, so callers have to rule out the last grade with
// ShouldClose first.
static Shortfall MissingForGrade() { return Shortfall::Of(MaterialsOf(*GuildStorageGrade(+1))); }

void GuildStorageUpgradeWidget::OnSetupView() {
    UseBackscreen([SELF] { Hide(); });
}

bool GuildStorageUpgradeWidget::ShouldClose() const { return !GuildStorageGrade(+1); }

void GuildStorageUpgradeWidget::OnUpdateView() {
    if (ShouldClose()) return;
    from->text = ToNumberString(GuildStorageGrade()->Capacity);
    to->text = ToNumberString(GuildStorageGrade(+1)->Capacity);
    materials->Get<UpgradeMaterials>()->Show(MaterialsOf(*GuildStorageGrade(+1)));
    crystalButton->Set(TItem::Crystals(MissingForGrade().CrystalPrice()));
    UpdateAvailability();
}

void GuildStorageUpgradeWidget::UpdateAvailability() {
    bool isReady = State() == Expanded && !BarnOfOfficer()->IsLocked() && !ShouldClose();
    // At the last grade isReady is false, and the && then skips MissingForGrade, which would
    // dereference null.
    upgradeButton->SetActive(isReady && MissingForGrade().IsNone());
    crystalButton->SetActive(isReady && !MissingForGrade().BuyableMaterials().empty());
}

void GuildStorageUpgradeWidget::OnClickCrystal() {
    // TryLock comes last, so that a refusal for another reason doesn't leave the barn locked.
    if (!IsExpanded() || ShouldClose() || !BarnOfOfficer()->TryLock()) return;
    // The barn is locked by now, so this hides both buttons while the request is pending.
    UpdateAvailability();
    auto missing = MissingForGrade();
    auto refill = GOAction<>::New(object)->OnLive([SELF] { ForceUpdateView(); });
    NetworkHelper::SendBarnMaterialItemBuy(missing.BuyableMaterials(), missing.CrystalPrice())
        ->Unlock(BarnOfOfficer())
        ->OnSuccess(object, [SELF] { OnClickUpgradeConfirm(); })
        ->OnUnderflowCrystal(object, [refill] { Screens::ShowDiamondShopWidget(refill); })
        ->Then(object, [SELF] { ForceUpdateView(); });
}

void GuildStorageUpgradeWidget::OnClickUpgradeConfirm() {
    auto barn = BarnOfOfficer();
    if (!IsExpanded() || ShouldClose() || !MissingForGrade().IsNone() || !barn->TryLock()) return;
    UpdateAvailability();
    NetworkHelper::SendGuildStorageExpand(GuildData::Mine()->Id(), GuildStorageGrade(+1)->ID)
        ->Unlock(barn)
        ->OnSuccess(object, [] { WidgetManager::Instance().Show<GuildExpandCompleteWidget>(); })
        ->Then(object, [SELF] { Hide(); });
}

// ---- after the upgrade

void GuildExpandCompleteWidget::OnSetupView() {
    UseBackscreen([SELF] { Hide(); });
}

void GuildExpandCompleteWidget::OnUpdateView() {
    // Relies on the new grade being in place already: after an upgrade from grade 2 to 3, -1 finds
    // grade 2.
    auto last = GuildStorageGrade(-1), present = GuildStorageGrade();
    before->text = last ? ToNumberString(last->Capacity) : "";
    after->text = present ? ToNumberString(present->Capacity) : "";
}
