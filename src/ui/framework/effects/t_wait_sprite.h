#pragma once
#include "engine/object/component.h"

class SpriteView;
class TButtonEnabler;

// Shows a spinner on a button and disables the button while the game is waiting for something.
class TWaitSprite final : public Component {
public:
    int depth = 0;
    Vec3 offset; // from the middle of the button
    Ptr<TButtonEnabler> buttonEnabler;

    void Play();
    void Stop();
    static int PlayingCount(); // how many spinners are playing in the whole game
    void Update() override;
    void OnDestroy() override;

private:
    Ptr<SpriteView> Spinner(); // creates the spinner when it is first needed
    void MarkPlaying(bool plays);

    Ptr<SpriteView> targetWidget;
    bool playing = false;
    int tweenID = 0;
};
