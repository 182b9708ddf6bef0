#pragma once
#include "engine/animation/animation_clip.h"
#include "engine/animation/sight_watch.h"

class ClipPlayer;
class Element;

// The state of a clip in one ClipPlayer.
class ClipState final : public Obj {
public:
    std::string name;
    Ref<AnimationClip> clip;
    float time = 0; // seconds; keeps increasing when the clip loops
    float speed = 1;
    WrapMode wrap = WrapMode::Default;

    float Length() const { return clip->length; }
    float NormalizedTime() const { return time / clip->length; } // in clip lengths; 2.25: in the third loop
    void SetNormalizedTime(float t) { time = t * clip->length; }
    WrapMode Wrap() const { return wrap == WrapMode::Default ? clip->wrap : wrap; }
    bool Enabled() const { return enabled_; } // true: the clip is playing
    void SetEnabled(bool on);                 // true: continues from `time`

private:
    friend class ClipPlayer;
    Ptr<ClipPlayer> player_;
    bool enabled_ = false;
    float weight_ = 0, wanted_ = 0, fade_ = 0; // `weight_` moves towards `wanted_` by `fade_` per second
};

// Plays clips by name. Time advances and events are sent even if nothing is drawn or moves. When a clip ends or is
// stopped, its pose remains. Parts that the next clip doesn't move then return to their rest pose. In a template:
//   Badge  @ClipPlayer clips=Badge/hop playsAutomatically          Train  @ClipPlayer clips=Train
class ClipPlayer : public Component {
public:
    std::vector<Ref<AnimationClip>> clips; // from the template; the first one is the default
    bool playsAutomatically = false;
    // true: while no camera sees the object, its parts aren't moved, but time and events continue. Set this for objects
    // that only move on the spot.
    bool posesOnlyWhenSeen = false;
    // true: clips pause while this is inactive, including those started in the meantime. false: they end.
    bool pausesWhileOff = false;

    // Play stops all other clips. If the clip is already playing, it continues. Both functions return false if there is
    // no such clip, or if this is inactive and `pausesWhileOff` isn't set.
    bool Play(const std::string& name = "");
    bool CrossFade(const std::string& name, float seconds = 0.3f);
    void Stop();                        // stops all clips, and resets their time to 0
    void Stop(const std::string& name); // does the same for one clip
    void ReturnToRestPose();            // stops, and moves all parts back to their rest pose
    bool IsPlaying() const;
    bool IsPlaying(const std::string& name) const;

    Ref<ClipState> State(const std::string& name); // null: not found
    const std::vector<Ref<ClipState>>& States();
    // Replaces any clip that already has this name.
    Ref<ClipState> AddClip(Ref<AnimationClip> clip, const std::string& name);
    void RemoveClip(const std::string& name);
    void SetSpeed(float speed); // sets the speed of all clips
    Ref<AnimationClip> DefaultClip() { return States().empty() ? nullptr : states_[0]->clip; }

    void OnEnable() override;
    void OnDisable() override;
    static void AdvanceAll(); // called once per frame; advances all players that are playing

private:
    friend class ClipState;
    enum Channel { Place = 1, Turn = 2, Size = 4, Opacity = 8 };
    struct Part { // an object that clips move
        std::string name;
        Ptr<SceneObject> object;
        Ptr<Element> widget;
        Vec3 position = {}, scale = {}, angles = {}; // its rest pose: the values before a clip moved it
        float alpha = 1;
        float sum[10] = {}; // sums of the clips' values, indexed by Motion::Property
        int moved = 0;      // the channels that a clip is moving
        int displaced = 0;  // the channels that differ from the rest pose

        void SaveRestPose(int channels);
        void Show(int channels) const;
    };
    void Begin(ClipState& s, float weight, float fade);
    void End(ClipState& s);
    void Advance(ClipState& s);
    void SendEvents(const ClipState& s, float from, float to);
    void Pose();
    Part& FindOrAddPart(const std::string& name);

    std::vector<Ref<ClipState>> states_;
    // The enabled clips, and some that have just ended. Characters have too many clips to check them all every frame.
    std::vector<Ref<ClipState>> playing_;
    std::vector<Part> parts_;
    SightWatch sight_;
    bool hasOwnClips_ = false, running_ = false;
};
