#pragma once
#include "engine/object/component.h"
#include "engine/tween/tween_curve.h"
#include "engine/ui/controls.h"
#include "engine/ui/element.h"

NAMED_ENUM(FigurePoses, Base, Angry, HandUp, Cheer, Sigh, Boast)
NAMED_ENUM(FigureFaces, None, Alarm, Embarrass, Smile, Upset, Boast)
NAMED_ENUM(FigureMouths, None, Alarm, Embarrass, Smile, Upset, Boast)
NAMED_ENUM(FigureFXs, Emphasize, Sweat, Sigh)

// One of the two neighbours on the download screen: a pose with a face and a mouth, emotion marks, and a speech bubble.
// The images of poses, faces and mouths are children named after the enum values. The marks are numbered from 1.
class DownloadFigure final : public Component {
public:
    void SetFigure(FigurePoses pose, FigureFaces face); // doesn't fade; the mouth matches the face
    void ChangeFigure(FigurePoses pose, FigureFaces face, FigureMouths mouth); // fades only what changes
    void Walk(float fromX, float toX, Ease ease);

    void PlayFigureFX(FigureFXs fx, float startDelay);
    void HideFX();

    void DialogAppear();
    void DialogDisappear();
    void HideDialog() { dialog->SetActive(false); } // doesn't fade
    void SetDialogMessage(std::string text);

private:
    Child<SceneObject> poses{"Pose"}, faces{"Face"}, mouths{"Mouth"}, marks{"FX"}, dialog{"Dialog"};
    Child<TextLabel> message{"Dialog/Message"};
    Child<Typewriter> typewriter{"Dialog/Message"};
};
