#pragma once
#include "engine/object/component.h"
#include "engine/rx/stream.h"
#include "engine/ui/layer_panel.h"

// Covers a screen while it waits for something: touches are kept away at once, but a short wait is not seen. Stands in a
// template as +WaitPanel.
class TWaitPanel final : public Component {
public:
    Ptr<LayerPanel> belowPanel; // to cover; none: the highest below this object, or else the one that this stands on

    void Play();
    void Stop();
    bool IsPlaying() const { return playing; }
    Ref<Disposable> Bind(Stream<bool> switcher); // true plays, false stops
    static int PlayingCount();                   // of the whole game

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    void SetPlaying(bool plays);
    void Cover(bool on);
    int DepthToCover() const;

    Child<LayerPanel> panel{""};
    Child<SceneObject> sprite{"Sprite"}, collider{"Collider"};
    bool playing = false;
    int tweenID = 0;
};
