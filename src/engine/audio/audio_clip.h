#pragma once
#include "engine/assets/asset_kind.h"
#include "engine/audio/samples.h"
#include "engine/object/loader.h"
#include <future>
#include <random>

// A sound. Its length is known even without a sound device. It is decoded when it is first played. For music, this
// takes longer than a frame, so Prepare does it in another thread.
class AudioClip final : public Obj {
public:
    AudioClip(std::string name, std::string file) // file: the contents of a file that libsndfile can decode
        : name(std::move(name)), file_(std::make_shared<const std::string>(std::move(file))) {}

    // Returns the sound with this name, which the build has made from notes in assets/sounds/. Null: there is none.
    static Ref<AudioClip> Find(const std::string& name);
    static const AssetKind Kind;

    const std::string name;
    float Length() const; // seconds
    void Prepare();
    bool IsReady() const; // true: GetSamples takes at most a few milliseconds
    SharedSamples GetSamples();

    struct Variation {
        float speed = 1, volume = 1; // the speed also changes the pitch
    };
    // Returns how to play the clip this time. Frequent effects, such as steps, never sound the same twice in a row.
    // Their notes are marked with `varies`. All other clips always sound the same.
    Variation NextVariation();

private:
    void ReadHeader() const;
    const std::shared_ptr<const std::string> file_; // shared with the thread that Prepare starts
    mutable float length_ = 0;           // 0: not read yet. It is read on demand, because there are many sounds
    mutable std::vector<float> pitches_; // in semitones; empty: doesn't vary
    size_t latestPitch_ = 0;
    std::minstd_rand random_;
    SharedSamples samples_;
    std::future<SharedSamples> decoding_; // its destructor waits for the thread
};
// A missing sound is logged, and replaced with a soft knock.
void ReadField(Ref<AudioClip>& v, std::string_view s, Loader& l);
