#pragma once
#include "engine/tween/tween_player.h"
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/t_button_enabler.h"

// The PondFishingWidget tab with the player's grade as an angler. Shows the benefits of this grade and the next one,
// the progress towards the next one, and the tickets that have been earned on the way.
class AnglerGradeView final : public Component {
public:
    void Show();

private:
    void ShowProgressTo(const Orvo::Blueprint::FishingGrade& next, const Orvo::Blueprint::FishingGrade& now);

    Child<TextLabel> title{"Title/Label"}, ticketCount{"RandomBox/Count"};
    Child<TButtonEnabler> collect{"RandomBox/Collect"};
    Child<ScaleTween> jump{"RandomBox/Box"};
};
