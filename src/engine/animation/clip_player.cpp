/*
 * Each frame, AdvanceAll takes the players in the shared `playing` list, moves the time and weight
 * of their enabled clips, sends the events passed on the way and then poses the parts. Begin puts
 * a player into that list, and AdvanceAll drops it once none of its clips is enabled. A pose is a
 * sum: the enabled clips add their weighted differences from the rest pose, and the result is
 * written to the objects in one go. So a channel's rest values must be saved before a clip first
 * displaces it.
 */
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/object/per_game.h"
#include "engine/ui/element.h"
#include <algorithm>
#include <cmath>

COMPONENT(ClipPlayer, Component, (clips, playsAutomatically, posesOnlyWhenSeen, pausesWhileOff))

namespace {
struct Playing final : Obj {
    std::vector<Ptr<ClipPlayer>> all;
};
PerGame<Playing> playing;
}

// ---- clips
// Adds the template's clips on the first call, not in Awake, because inactive objects also need their lengths.
const std::vector<Ref<ClipState>>& ClipPlayer::States() {
    // The flag is set before the loop, because AddClip gets back here through RemoveClip and
    // State.
    if (!std::exchange(hasOwnClips_, true))
        for (auto& clip : clips) AddClip(clip, clip->name);
    return states_;
}

void ClipPlayer::OnEnable() {
    if (playsAutomatically && !IsPlaying()) Play();
}

void ClipPlayer::OnDisable() {
    if (!pausesWhileOff) Stop();
}

Ref<ClipState> ClipPlayer::State(const std::string& name) {
    for (auto& s : States())
        if (s->name == name) return s;
    return nullptr;
}

Ref<ClipState> ClipPlayer::AddClip(Ref<AnimationClip> clip, const std::string& name) {
    RemoveClip(name);
    auto s = New<ClipState>();
    s->name = name;
    s->clip = clip;
    s->player_ = this;
    states_.push_back(s);
    return s;
}

void ClipPlayer::RemoveClip(const std::string& name) {
    auto s = State(name);
    if (!s) return;
    End(*s);
    s->player_ = nullptr; // code that still holds the state can't play it any more
    std::erase(states_, s);
    std::erase(playing_, s);
}

void ClipPlayer::SetSpeed(float speed) {
    for (auto& s : States()) s->speed = speed;
}

// ---- playing
void ClipPlayer::Begin(ClipState& s, float weight, float fade) {
    // `time` is left alone, so a clip that is already playing continues.
    s.wanted_ = weight;
    s.fade_ = fade;
    if (fade <= 0) s.weight_ = weight;
    s.enabled_ = true;
    // A clip that has just ended can still be in the list. A second entry would advance it twice
    // per frame and add its values twice.
    if (!std::ranges::count(playing_, &s, &Ref<ClipState>::get)) playing_.push_back(&s);
    // Forgets parts whose object is missing. They are looked up again, because the object may exist by now.
    std::erase_if(parts_, [](auto& part) { return !part.object; });
    if (!std::exchange(running_, true)) playing->all.push_back(this);
}

void ClipPlayer::End(ClipState& s) {
    // The state stays in `playing_` until the next AdvanceAll, so a clip can end while that list
    // is in use.
    s.enabled_ = false;
    s.time = s.weight_ = s.wanted_ = 0;
}

void ClipState::SetEnabled(bool on) {
    if (on && player_)
        player_->Begin(*this, 1, 0);
    else
        enabled_ = false;
}

bool ClipPlayer::Play(const std::string& name) {
    auto s = name.empty() && !States().empty() ? states_[0] : State(name);
    if (!s || !(On() || pausesWhileOff)) return false;
    for (auto& other : states_)
        if (other != s) End(*other);
    Begin(*s, 1, 0);
    return true;
}

bool ClipPlayer::CrossFade(const std::string& name, float seconds) {
    auto s = State(name);
    if (!s) return false;
    if (!IsPlaying() || seconds <= 0 || !On()) return Play(name);
    // This also sets the wanted weight of `s` to 0 if it is playing, so Begin for `s` must come
    // afterwards. With 0.5 seconds, weights change by 2 per second.
    for (auto& other : states_)
        if (other->enabled_) Begin(*other, 0, 1 / seconds);
    Begin(*s, 1, 1 / seconds);
    return true;
}

void ClipPlayer::Stop() {
    for (auto& s : states_) End(*s);
}

void ClipPlayer::Stop(const std::string& name) {
    if (auto s = State(name)) End(*s);
}

void ClipPlayer::ReturnToRestPose() {
    Stop();
    for (auto& p : parts_) {
        std::ranges::fill(p.sum, 0.f);
        // With the sums at 0, Show writes the plain rest values. Clearing `displaced` makes the
        // next Pose save them afresh.
        if (p.object) p.Show(std::exchange(p.displaced, 0));
    }
}

bool ClipPlayer::IsPlaying() const {
    return std::ranges::any_of(playing_, [](auto& s) { return s->enabled_; });
}

bool ClipPlayer::IsPlaying(const std::string& name) const {
    return std::ranges::any_of(playing_, [&](auto& s) { return s->enabled_ && s->name == name; });
}

// ---- time
void ClipPlayer::AdvanceAll() {
    if (!playing) return;
    std::vector<Ref<ClipState>> enabled; // one ClipPlayer's clips, copied because event handlers may change its list
    // Goes by index, because an event handler can start another player, which appends to this
    // list. Entries are only erased after the loop.
    for (size_t i = 0; i < playing->all.size(); ++i) {
        auto p = playing->all[i];
        // A paused player keeps `running_` set, so it stays in the list and goes on when it is
        // active again.
        if (!p || (p->pausesWhileOff && !p->On())) continue;
        Guard("clip", [&] {
            std::erase_if(p->playing_, [](auto& s) { return !s->enabled_; });
            enabled = p->playing_;
            for (auto& s : enabled)
                if (p && s->enabled_) p->Advance(*s);
            if (p && (!p->posesOnlyWhenSeen || p->sight_.WasVisible(*p->object))) p->Pose();
        });
        if (p) p->running_ = p->IsPlaying();
    }
    std::erase_if(playing->all, [](auto& p) { return !p || !p->running_; });
}

void ClipPlayer::Advance(ClipState& s) {
    float step = s.fade_ * Time::delta;
    // Moves by at most one step and stops exactly at the wanted weight. From 0 towards 1, with a
    // fade of 2 per second and a frame of 0.05 seconds, the weight becomes 0.1.
    s.weight_ = s.fade_ <= 0 ? s.wanted_ : std::clamp(s.wanted_, s.weight_ - step, s.weight_ + step);
    if (s.weight_ <= 0 && s.wanted_ <= 0) return End(s);
    float from = s.time, to = s.time += Time::delta * s.speed;
    // Only Once ends by itself. Played backwards, it ends at 0 instead of at its length.
    bool ends = s.Wrap() == WrapMode::Once && (s.speed < 0 ? to <= 0 : to >= s.Length());
    if (s.speed > 0 && !s.clip->events.empty()) SendEvents(s, from, ends ? s.Length() : to);
    // An event handler may have stopped the clip already. Pose has to come before End, because it
    // skips clips that aren't enabled.
    if (ends && s.enabled_) {
        Pose(); // shows the end of the clip
        End(s);
    }
}

void ClipPlayer::SendEvents(const ClipState& s, float from, float to) {
    auto events = s.clip->events; // copy, because handlers may add events
    bool repeats = s.Wrap() != WrapMode::Once && s.Wrap() != WrapMode::ClampForever;
    // `time` keeps growing over the loops, so one step can touch several of them. With a length of
    // 1.2 and an event at 0.4, a step from 1.5 to 1.7 lies in loop 1 and sends the event at 1.6.
    int last = repeats ? int(to / s.Length()) : 0;
    for (int loop = repeats ? int(from / s.Length()) : 0; loop <= last; ++loop)
        for (auto& e : events) {
            float at = float(loop) * s.Length() + e.time;
            // The start of the step is excluded, so an event on the border of two steps is sent
            // once. An event at 0 needs the extra case.
            if ((at > from && at <= to) || (at == 0 && from == 0)) object->Send(e.method, e.value);
        }
}

// ---- poses
ClipPlayer::Part& ClipPlayer::FindOrAddPart(const std::string& name) {
    auto known = std::ranges::find(parts_, name, &Part::name);
    if (known != parts_.end()) return *known;
    auto o = name.empty() ? object : object->First([&](auto& o) { return o.name == name; });
    // A part is added even if its object is missing, which saves searching for it again in each
    // frame.
    parts_.push_back({name, o, o ? o->Get<Element>() : nullptr});
    return parts_.back();
}

void ClipPlayer::Part::SaveRestPose(int channels) {
    if (channels & Place) position = object->position;
    if (channels & Turn) angles = object->Angles();
    if (channels & Size) scale = object->scale;
    if (channels & Opacity && widget) alpha = widget->color.a;
}

void ClipPlayer::Part::Show(int channels) const {
    auto three = [this](Motion::Property x) { return Vec3{sum[x], sum[x + 1], sum[x + 2]}; };
    if (channels & Place) object->position = position + three(Motion::PositionX);
    if (channels & Turn) object->SetAngles(angles + three(Motion::AnglesX));
    if (channels & Size) object->scale = Times(scale, Vec3{1, 1, 1} + three(Motion::ScaleX));
    if (channels & Opacity && widget) widget->color.a = alpha * (1 + sum[Motion::Alpha]);
}

static float PartOfClip(const ClipState& s) { // returns the position in the clip, from 0 to 1
    float t = s.NormalizedTime();
    if (s.Wrap() == WrapMode::Loop) return t - std::floor(t);
    // Runs up and then down: 0.75 stays 0.75, and 1.25 also gives 0.75.
    if (s.Wrap() == WrapMode::PingPong) return 1 - std::abs(std::fmod(std::abs(t), 2.f) - 1);
    return std::clamp(t, 0.f, 1.f);
}

void ClipPlayer::Pose() {
    // Returns before the sums are cleared, so the last pose remains when nothing plays.
    if (!IsPlaying()) return;
    for (auto& p : parts_) {
        std::ranges::fill(p.sum, 0.f);
        p.moved = 0;
    }
    for (auto& s : playing_) {
        if (!s->enabled_ || !s->clip->motion) continue;
        float at = PartOfClip(*s);
        for (auto& track : s->clip->motion->tracks) {
            auto& part = FindOrAddPart(track.part);
            // Scale and alpha are factors that rest at 1. A scale of 1.2 at weight 0.5 adds 0.1,
            // and Show then multiplies the rest scale by 1.1.
            float rest = track.property >= Motion::ScaleX ? 1 : 0;
            part.sum[track.property] += s->weight_ * (track.curve.Evaluate(at) - rest);
            // Gives the Channel bit, so both enums must keep their order: AnglesY is 4, 4 / 3 is
            // 1, and 1 << 1 is Turn.
            part.moved |= 1 << track.property / 3;
        }
    }
    for (auto& p : parts_) {
        if (!p.object) continue;
        // Channels that are already displaced hold a clip's values, which mustn't be taken for the
        // rest pose.
        p.SaveRestPose(p.moved & ~p.displaced);
        p.Show(p.moved | p.displaced); // a channel that no clip moves any more returns to its rest pose
        p.displaced = p.moved;
    }
}
