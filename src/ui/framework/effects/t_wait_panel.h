#pragma once
#include "engine/object/component.h"
#include "engine/rx/stream.h"
#include "engine/ui/layer_panel.h"

// Covers a screen while it is waiting for something. It blocks touches immediately, but fades in slowly, so that it
// isn't noticeable during a short wait. Templates contain it as +WaitPanel.
class TWaitPanel final : public Component {
public:
    Ptr<LayerPanel> belowPanel; // the panel to cover; null: the frontmost child panel or, without one, the parent panel

    void Play();
    void Stop();
    bool IsPlaying() const { return playing; }
    Ref<Disposable> Bind(Stream<bool> switcher); // plays when the stream emits true, stops when it emits false
    static int PlayingCount();                   // how many wait panels are playing in the whole game

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    void MarkPlaying(bool plays);
    void Cover(bool on);
    int DepthOfCoveredPanel() const;

    Child<LayerPanel> panel{""};
    Child<SceneObject> sprite{"Sprite"}, collider{"Collider"};
    bool playing = false;
    int tweenID = 0;
};
