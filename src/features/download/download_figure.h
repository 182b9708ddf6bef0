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
    void Set(FigurePoses pose, FigureFaces face); // at once; the mouth follows the face
    void Change(FigurePoses pose, FigureFaces face, FigureMouths mouth);
    void PlayFX(FigureFXs fx, float startDelay);
    void Enter(float fromX, float toX, Ease ease);
    void HideAll(); // the marks, and the dialog

    void DialogAppear();
    void DialogDisappear();
    void Talk(const std::string& stringID);

private:
    void PlayDrop(Ptr<SceneObject> fx, float startDelay, float moveTime, Vec3 to);
    Child<SceneObject> pose{"Pose"}, face{"Face"}, mouth{"Mouth"}, marks{"FX"}, dialog{"Dialog"};
    Child<TextLabel> message{"Dialog/Message"};
    Child<Typewriter> typewriter{"Dialog/Message"};
};
