#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/controls.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/lists/recycling_grid.h"
#include "ui/framework/popups/popup_base_type1.h"
#include <map>

class ArtifactMixerData;

// The screen of an idle mixer. The player puts decorations into its slots, sees the odds, and starts the mix. Nothing
// leaves the player's storage until the server has responded.
class ArtifactMixerWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "ArtifactMixer Widget";
    void SetMixerData(Ref<ArtifactMixerData> data);

    void OnClickSelectedSlot(Ptr<SceneObject> slot); // the slot's name is its index
    void OnClickExpandSlot();                        // unlocks the next slot, no matter which locked one was tapped
    void OnClickMixer();

protected:
    void OnUpdateView() override;
    void OnUpdateState() override;

private:
    using Artifact = Ref<Blueprint::Artifact>;

    void UpdateCurrentEvent();
    void UpdateSelectedItems();
    void ShowArtifacts();
    void ShowCell(Ptr<SceneObject> cell, Artifact artifact);
    void ShowSlot(Ptr<SceneObject> slot, int index) const;
    void UpdateRatioSlots();
    void OnClickArtifact(Artifact artifact);
    int PlacedCount(Artifact artifact) const;

    Child<RecyclingGrid> artifactGrid{"Child/List"};
    Child<SceneObject> slots{"Child/MixerView/Slots"};
    Child<TButtonEnabler> mix{"Child/MixerView/Button"};
    Child<RotationTween> mixIcon{"Child/MixerView/Button/Icon"};
    Child<TextLabel> processTime{"Child/MixerView/Time/Label"};
    Child<TextLabel> artifactTitle{"Child/MixerView/Probability/0/Title"};
    Child<TextLabel> artifactChance{"Child/MixerView/Probability/0/Ratio"};
    Child<TextLabel> ticketTitle{"Child/MixerView/Probability/1/Title"};
    Child<TextLabel> ticketChance{"Child/MixerView/Probability/1/Ratio"};
    Child<TTimer> eventTime{"Child/MixerView/EventTime"};

    Ref<ArtifactMixerData> mixerData;
    std::map<int, Artifact> selectedList;       // the chosen decorations, keyed by slot index
    Ref<Orvo::ArtifactMixerEvent> currentEvent; // the event that ends first; null: none is running
};
