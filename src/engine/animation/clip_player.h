#pragma once
#include "engine/animation/animation_clip.h"
#include "engine/animation/sight_watch.h"

class ClipPlayer;
class Element;

// A clip as one player plays it.
class ClipState final : public Obj {
public:
    std::string name;
    Ref<AnimationClip> clip;
    float time = 0; // seconds; grows on over its loops
    float speed = 1;
    WrapMode wrap = WrapMode::Default;

    float Length() const { return clip->length; }
    float NormalizedTime() const { return time / clip->length; } // 2.25: in the third loop
    void SetNormalizedTime(float t) { time = t * clip->length; }
    WrapMode Wrap() const { return wrap == WrapMode::Default ? clip->wrap : wrap; }
    bool Enabled() const { return enabled_; } // plays
    void SetEnabled(bool on);                 // on: goes on where it stands

private:
    friend class ClipPlayer;
    Ptr<ClipPlayer> player_;
    bool enabled_ = false;
    float weight_ = 0, wanted_ = 0, fade_ = 0; // fade: of the weight, a second
};

// Plays clips by name. Its time runs and its events come also where nothing is drawn or moves. A clip that ends or is stopped
// leaves its pose; what the next clip doesn't move then goes back to its rest.
//   Badge  @ClipPlayer clips=Badge/hop playsAutomatically          Train  @ClipPlayer clips=Train
class ClipPlayer : public Component {
public:
    std::vector<Ref<AnimationClip>> clips; // of the template; the first is the default one
    bool playsAutomatically = false;
    bool posesOnlyWhenSeen = false; // for what moves only on the spot: out of sight, only its time and its events go on
    bool pausesWhileOff = false;    // its clips, also those begun meanwhile, go on when it is on again; else they end

    bool Play(const std::string& name = "");                       // alone; one that plays already goes on
    bool CrossFade(const std::string& name, float seconds = 0.3f); // false: there is no such clip
    void Stop();
    void Stop(const std::string& name); // and back to its beginning
    void ReturnToRest();                // stops, and puts all that its clips have moved back
    bool IsPlaying() const;
    bool IsPlaying(const std::string& name) const;

    Ref<ClipState> State(const std::string& name); // null when there is none
    const std::vector<Ref<ClipState>>& States();
    Ref<ClipState> AddClip(Ref<AnimationClip> clip, const std::string& name); // in place of another of that name
    void RemoveClip(const std::string& name);
    void SetSpeed(float speed); // of all its clips
    Ref<AnimationClip> DefaultClip() { return States().empty() ? nullptr : states_[0]->clip; }

    void OnEnable() override;
    void OnDisable() override;
    static void Run(); // the scene's frame: all that play

private:
    friend class ClipState;
    enum Channel { Place = 1, Turn = 2, Size = 4, Opacity = 8 };
    struct Part { // that moves
        std::string name;
        Ptr<SceneObject> object;
        Ptr<Element> widget;
        Vec3 position = {}, scale = {}, angles = {}; // its rest: where a clip found it
        float alpha = 1;
        float sum[10] = {}; // of what the clips say, by Motion::Property
        int moved = 0;      // the channels that a clip moves now
        int displaced = 0;  // those that are away from their rest

        void TakeRest(int channels);
        void Show(int channels) const;
    };
    void Begin(ClipState& s, float weight, float fade);
    void End(ClipState& s);
    void Advance(ClipState& s);
    void SendEvents(const ClipState& s, float from, float to);
    void Pose();
    Part& PartNamed(const std::string& name);

    std::vector<Ref<ClipState>> states_;
    std::vector<Ref<ClipState>> begun_; // holds all that are enabled: a frame needn't look at the hundreds of others
    std::vector<Part> parts_;
    SightWatch sight_;
    bool hasOwnClips_ = false, running_ = false;
};
