#pragma once
#include "engine/object/date_time.h"
#include "engine/ui/element.h"
#include "protocol/names.h"

class FacilityAttractionData;

// The attraction's entry in the quest panel: the face of the NPC who asks for it, and a badge. A tap takes the next
// step: it accepts the offer, shows the progress, or collects the reward.
class FacilityAttractionSlot final : public Component {
public:
    void UpdateView(); // shows the quest manager's attraction, which must not be null
    void OnClickFacilityAttraction();
    void Update() override;

private:
    std::string TimeWarningKey() const;

    Child<TextureView> icon{"Icon"};
    Child<SceneObject> newBadge{"New"};
    Child<SceneObject> completeBadge{"Complete"};
    Child<SceneObject> actionBadge{"Action"};
    Child<TextLabel> actionLabel{"Action/Label"};
    Child<SceneObject> timeBadge{"Time"};
    Child<TextLabel> timeLabel{"Time/Label"};
    Ref<FacilityAttractionData> facilityAttractionData;
    std::string shownTimeAlarm;
    bool shownLocked = false;
};
