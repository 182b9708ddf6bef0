#pragma once
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Upgrades the guild's storage. Shows the capacity of the next grade, and the materials that it costs. With crystals,
// the player can buy what is missing and upgrade in one step. The barn is locked while a request is pending.
class GuildStorageUpgradeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Storage Upgrade Widget";
    void OnClickCrystal();
    void OnClickUpgradeConfirm();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnEndExpand() override { UpdateAvailability(); }
    bool ShouldClose() const override; // true if another officer has upgraded the storage to the last grade

private:
    void UpdateAvailability();

    Child<TextLabel> from{"Child/Capacity/From"}, to{"Child/Capacity/To"};
    Child<SceneObject> materials{"Child/Req"}, upgradeButton{"Child/UpgradeBtn"};
    Child<PriceView> crystalButton{"Child/Crystal"};
};

// Shows the storage's old and new capacity for three seconds.
class GuildExpandCompleteWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Expand Complete Widget";

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnEndExpand() override { HideAfter(3); }

private:
    Child<TextLabel> before{"Child/Text/Before"}, after{"Child/Text/After"};
};
