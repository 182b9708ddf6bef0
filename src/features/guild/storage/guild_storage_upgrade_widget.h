#pragma once
#include "ui/framework/items/price_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Over the guild's store: what its next grade holds and takes. Crystals buy what is missing, and upgrade in the same go.
// The barn is locked while a request is under way.
class GuildStorageUpgradeWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Guild Storage Upgrade Widget";
    void OnClickCrystal();
    void OnClickUpgradeConfirm();

protected:
    void OnSetupView() override;
    void OnUpdateView() override;
    void OnEndExpand() override { UpdateAvailability(); }
    bool HasEnded() const override; // another officer has enlarged it to the last grade

private:
    void UpdateAvailability();

    Child<TextLabel> from{"Child/Capacity/From"}, to{"Child/Capacity/To"};
    Child<SceneObject> materials{"Child/Req"}, upgradeButton{"Child/UpgradeBtn"};
    Child<PriceView> crystalButton{"Child/Crystal"};
};

// Tells for three seconds how much more it holds now.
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
