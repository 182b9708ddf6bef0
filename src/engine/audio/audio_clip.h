#pragma once
#include "engine/assets/asset_kind.h"
#include "engine/audio/samples.h"
#include "engine/object/loader.h"
#include <future>

class Tune;

// A sound by its name. Its length is known without a sound device; its samples are made when it is first heard. For music
// this takes longer than a frame: Prepare has another thread do it.
class AudioClip final : public Obj {
public:
    AudioClip(std::string name, SharedSamples samples);
    AudioClip(std::string name, const Tune& tune);

    // assets/sounds/NAME.wav, or a tune of assets/sounds/; null when there is neither.
    static Ref<AudioClip> Find(const std::string& name);
    static const AssetKind Kind;

    const std::string name;
    const float length; // seconds
    void Prepare();
    bool IsReady() const; // Heard answers in a moment
    SharedSamples Heard();

private:
    const std::shared_ptr<const Tune> tune_; // shared with the thread
    SharedSamples samples_;
    std::future<SharedSamples> making_; // its end waits for the thread
};
// A missing one is logged, and replaced by a soft knock.
void ReadField(Ref<AudioClip>& v, std::string_view s, Loader& l);
