#pragma once
#include "engine/assets/asset_kind.h"
#include "engine/audio/samples.h"
#include "engine/object/loader.h"
#include <future>

class Tune;

// A sound. Its length is known even without a sound device. Its samples are generated when it is first heard. For
// music, this takes longer than a frame, so Prepare does it in another thread.
class AudioClip final : public Obj {
public:
    AudioClip(std::string name, SharedSamples samples);
    AudioClip(std::string name, const Tune& tune);

    // Returns assets/sounds/NAME.wav, otherwise the tune with this name in assets/sounds/. Null if there is neither.
    static Ref<AudioClip> Find(const std::string& name);
    static const AssetKind Kind;

    const std::string name;
    const float length; // seconds
    void Prepare();
    bool IsReady() const; // true: GetSamples takes at most about a millisecond
    SharedSamples GetSamples();

private:
    const std::shared_ptr<const Tune> tune_; // shared with the thread that Prepare starts
    SharedSamples samples_;
    std::future<SharedSamples> making_; // its destructor waits for the thread
};
// A missing sound is logged, and replaced with a soft knock.
void ReadField(Ref<AudioClip>& v, std::string_view s, Loader& l);
