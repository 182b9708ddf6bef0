#pragma once
#include "engine/object/component.h"
#include "engine/tween/tween_curve.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"

NAMED_ENUM(FigurePoses, Base, Angry, HandUp, Cheer, Sigh, Boast)
NAMED_ENUM(FigureFaces, None, Alarm, Embarrass, Smile, Upset, Boast)
NAMED_ENUM(FigureMouths, None, Alarm, Embarrass, Smile, Upset, Boast)
NAMED_ENUM(FigureFXs, Emphasize, Sweat, Sigh)

// One of the two neighbours on the download screen: a pose with a face and a mouth, marks of feeling, and what is said.
// The pictures are children with the names of the values.
class DownloadFigure final : public Component {
public:
    void SetFigure(FigurePoses pose, FigureFaces face);                        // at once; the mouth follows the face
    void ChangeFigure(FigurePoses pose, FigureFaces face, FigureMouths mouth); // fades what differs
    void Walk(float fromX, float toX, Ease ease);

    void PlayFigureFX(FigureFXs fx, float startDelay);
    void HideFX();

    void DialogAppear();
    void DialogDisappear();
    void HideDialog() { dialog->SetActive(false); } // at once
    void SetDialogMessage(std::string text);

private:
    Child<SceneObject> poses{"Pose"}, faces{"Face"}, mouths{"Mouth"}, marks{"FX"}, dialog{"Dialog"};
    Child<TextLabel> message{"Dialog/Message"};
    Child<Typewriter> typewriter{"Dialog/Message"};
};
