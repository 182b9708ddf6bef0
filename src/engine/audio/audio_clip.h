#pragma once
#include "engine/assets/asset_kind.h"
#include "engine/audio/samples.h"
#include "engine/object/loader.h"

// A sound by its name. Its length is known without a sound device; its samples are made when it is first heard.
class AudioClip final : public Obj {
public:
    AudioClip(std::string name, float length, Fn<SharedSamples()> make)
        : name(std::move(name)), length(length), make_(std::move(make)) {}

    // assets/sounds/NAME.wav, or a tune of assets/sounds/; null when there is neither.
    static Ref<AudioClip> Find(const std::string& name);
    static const AssetKind Kind;

    const std::string name;
    const float length; // seconds
    SharedSamples Heard();

private:
    Fn<SharedSamples()> make_;
    SharedSamples samples_;
};
// A missing one is logged, and replaced by a soft knock.
void ReadField(Ref<AudioClip>& v, std::string_view s, Loader& l);
