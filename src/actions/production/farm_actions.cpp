// Actions for farm plots.
#include "actions/production/farm_actions.h"
#include "core/audio/sound_manager.h"
#include "features/fields/crop_info_widget.h"
#include "features/fields/crop_seed_widget.h"
#include "features/tutorials/beginner_guide.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "state/data_manager.h"
#include "state/production/farm_data.h"
#include "state/production/watering.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/overlays/backscreen_empty.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/storage_item_choose_button.h"
#include "ui/states/working/crop_work_states.h"
#include "world/effects/select_vfx.h"
#include "world/production/farms/farm_manager.h"

// Only the sound, without touching the selection, for taps that go on to open a widget at the
// plot.
static void RustleCrop(Ptr<SceneObject> plot) {
    SoundManager::Instance().PlayOnTarget(-1, "3D-Crop-Select", 0.5f, /*loop=*/false, plot);
}

// Feedback for a tap that needs no lasting selection. The object is deselected, so the effect is
// played once instead of staying on the plot.
static void PlayTouchEffects(Ptr<SceneObject> plot) {
    UIManager::Instance().DeselectObject();
    SceneHelper::SelectVFX::PlayOnce(plot);
    RustleCrop(plot);
}

// Returns null if the tap isn't on a farm plot, or if a request for the plot is pending.
static Ref<FarmData> UnlockedPlot(const InputTarget& tap) {
    // Callers can't tell the two null cases apart and treat both as a plot that can't be worked on
    // now.
    auto farm = FarmManager::Instance().Find(tap.ID());
    return farm && !farm->IsLocked() ? farm->Data : nullptr;
}

// Call this only for the player's own plots.
static void TellBeginnerGuideOfTap() {
    // There may be no guide, and then the tap isn't reported to anyone.
    if (auto guide = BeginnerGuide::GetBeginnerGuide()) guide->OnClickFarm();
}

class FarmActionHarvestCrop final : public TargetActionBaseWithNew<FarmActionHarvestCrop>, public WorkDrag {
public:
    FarmActionHarvestCrop() : TargetActionBaseWithNew(ActionButtonID::FarmHarvest) {}
    ITargetActionDraggable* GetDraggable() override { return this; }

private:
    void Decide(const InputTarget& tap) override {
        if (!tap.IsOfKindInOwnTown(IdentifierType::Farm)) return;
        auto plot = UnlockedPlot(tap);
        // CanHarvest is asked only after HasCrop has returned true. The other actions here keep to
        // the same order.
        if (!plot || !plot->HasCrop() || !plot->CanHarvest()) return;
        SetActionActive();
        TellBeginnerGuideOfTap();
    }
    // Supplies the working state for the drag. It takes no plot, unlike the states for watering
    // and seeding.
    Ref<WorkStateBase> NewWork() const override { return New<UIStateCropHarvest>(); }
};
TARGET_ACTION(FarmActionHarvestCrop, 78)

class FarmActionWaterCrop final : public TargetActionBaseWithNew<FarmActionWaterCrop> {
public:
    FarmActionWaterCrop() : TargetActionBaseWithNew(ActionButtonID::FarmWater) {}

    void Run() override {
        // Comes before all checks, so the visitor sees a reaction even if the plot can't be
        // watered.
        PlayTouchEffects(Context()->target());
        auto plot = UnlockedPlot(Context()->inputTarget);
        // A nonzero helper means that someone has already helped with this crop. This case, an
        // empty plot and a pending request all end without a message.
        if (!plot || !plot->HasCrop() || plot->HelperId() != 0) return;
        // Stands before the alerts below, so a player under the required level sees neither of
        // them.
        if (!BlueprintStorage::CheckActionPermitLevelAndHint(Blueprint::PermitActionType::Chinese_Help_FarmWater))
            return;
        if (plot->CanHarvest())
            WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_CropAlreadyGrown");
        else if (auto* alert = Watering::WhyNotWaterPlot(FarmManager::Instance().GetLockCount()))
            WidgetManager::Instance().Alert(AlertMessageType::Prohibition, alert);
        else
            UIManager::Instance().ChangeState(New<UIStateFarmWater>(Context()->target()));
    }

private:
    // In the player's own town, this stays off and leaves the plot to the other farm actions.
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Farm && DataManager::Instance().IsInAnotherPlayersTown())
            SetActionRunAsDefault();
    }
};
TARGET_ACTION(FarmActionWaterCrop, 79)

// Offers seeds for an empty plot of the player's own, or shows information about a growing crop.
class FarmActionSelect final : public TargetActionBaseWithNew<FarmActionSelect> {
public:
    FarmActionSelect() : TargetActionBaseWithNew(ActionButtonID::FarmSelect) {}

    void Run() override {
        auto& widgets = WidgetManager::Instance();
        auto target = Context()->target();
        bool isOwn = DataManager::Instance().IsInMyTown();
        // Left null for another player's plot, which then gets only the touch effects below.
        auto plot = isOwn ? UnlockedPlot(Context()->inputTarget) : nullptr;
        if (isOwn) TellBeginnerGuideOfTap();
        // A ripe crop is harvested by dragging the harvest button, so no widget is opened for it.
        // A pending request ends here as well.
        if (!plot || (plot->HasCrop() && plot->CanHarvest())) return PlayTouchEffects(target);
        // Unlike PlayTouchEffects, this keeps the plot selected while its widget is open.
        SceneHelper::SelectVFX::Play(target, /*multiSelect=*/false);
        if (plot->HasCrop()) {
            RustleCrop(target);
            widgets.Show<CropInfoWidget>(target);
        } else {
            widgets.Show<BackscreenEmpty>();
            widgets.Show<CropSeedWidget>(target);
        }
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Farm) SetActionRunAsDefault();
    }
};
TARGET_ACTION(FarmActionSelect, 80)

// ---- the seed bar

FarmActionSeedCropDrag::FarmActionSeedCropDrag(InputTarget plot, Ref<Blueprint::Stuff> seed)
    : TargetActionBase(ActionButtonID::FarmSeed), stuffRef(seed) {
    // Decide reads the seed, which the initializer list has set by the time the target is passed
    // on.
    UpdateTarget(plot);
}

FarmActionSeedCropDrag::~FarmActionSeedCropDrag() = default;

// The plot is ignored: only the seed's level counts. A seed with a limit of 12 is locked for a
// player at level 11.
void FarmActionSeedCropDrag::Decide(const InputTarget&) { SetActionActiveFromLevel(stuffRef->LevLimit); }

Ref<WorkStateBase> FarmActionSeedCropDrag::NewWork() const {
    return New<UIStateCropSeed>(Context()->target(), stuffRef->ID);
}

void FarmActionSeedCropDrag::DragMove(Ptr<SceneObject> handle) {
    WorkDrag::DragMove(handle);
    // Repeated on each move, so the quantity on the button stays current while seeds are being
    // planted. The handle must carry a StorageItemChooseButton, since the result of Get isn't
    // checked.
    handle->Get<StorageItemChooseButton>()->UpdateQty1InProgress(stuffRef->ID, stuffRef->Type);
}
