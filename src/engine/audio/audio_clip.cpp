/*
 * Loads sounds by name and decodes them with libsndfile from bytes held in memory. Find caches a
 * clip together with its undecoded file; Length and NextVariation read only the header, and
 * GetSamples decodes the rest. Prepare can start that decoding on another thread, whose result
 * GetSamples collects. The thread shares only the encoded bytes, so the other members of a clip
 * are used without a lock.
 */
#include "engine/audio/audio_clip.h"
#include "engine/assets/assets.h"
#include "engine/object/per_game.h"
#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <map>
#include <sndfile.h>
#include <stdexcept>

namespace {
struct Clips final : Obj {
    std::map<std::string, Ref<AudioClip>> found;
};

PerGame<Clips> clips;

// Reads a sound file that is in memory.
class SoundFile {
public:
    // libsndfile already calls Size, Seek, Read and Tell while it opens the file, before file_ is
    // set, so these may use only bytes_ and at_. The bytes are not copied and must outlive this
    // object.
    explicit SoundFile(const std::string& bytes) : bytes_(bytes) {
        SF_VIRTUAL_IO access{Size, Seek, Read, nullptr, Tell};
        file_ = sf_open_virtual(&access, SFM_READ, &info_, this);
        if (!file_) throw std::runtime_error(sf_strerror(nullptr));
    }
    ~SoundFile() { sf_close(file_); }
    SoundFile(const SoundFile&) = delete;

    float Seconds() const {
        constexpr sf_count_t most = 600 * 44100; // ten minutes; a damaged file can claim more than fits into memory
        if (info_.frames > most) throw std::runtime_error("the file is damaged or too long");
        return float(info_.frames) / float(info_.samplerate);
    }

    std::vector<float> Pitches() const { // how the pitch varies, as stored by tools/make_sounds.cpp
        constexpr std::string_view key = "varies=";
        const char* comment = sf_get_string(file_, SF_STR_COMMENT);
        std::string_view text = comment ? comment : "";
        std::vector<float> pitches;
        Loader none;
        if (text.starts_with(key)) ReadField(pitches, text.substr(key.size()), none);
        return pitches;
    }

    SharedSamples Decode() {
        auto samples = std::make_shared<Samples>();
        samples->rate = info_.samplerate;
        samples->frames.reserve(size_t(info_.frames));
        const size_t channels = size_t(info_.channels);
        std::vector<float> block(4096 * channels);
        // The first and last channel of a frame become left and right: with one channel both are
        // block[i], with two they are block[i] and block[i + 1].
        while (size_t count = size_t(sf_readf_float(file_, block.data(), sf_count_t(block.size() / channels))))
            for (size_t i = 0; i < count * channels; i += channels)
                samples->frames.push_back({ToInt(block[i]), ToInt(block[i + channels - 1])});
        return samples;
    }

private:
    static int16_t ToInt(float value) { return int16_t(0x7fff * std::clamp(value, -1.f, 1.f)); } // Vorbis may exceed 1
    static sf_count_t Size(void* me) { return sf_count_t(static_cast<SoundFile*>(me)->bytes_.size()); }
    static sf_count_t Tell(void* me) { return static_cast<SoundFile*>(me)->at_; }
    static sf_count_t Seek(sf_count_t to, int from, void* me) {
        if (from == SEEK_CUR) to += Tell(me);
        if (from == SEEK_END) to += Size(me);
        return static_cast<SoundFile*>(me)->at_ = std::clamp<sf_count_t>(to, 0, Size(me));
    }
    static sf_count_t Read(void* to, sf_count_t count, void* me) {
        auto* file = static_cast<SoundFile*>(me);
        // Seek keeps at_ within the file, so this can't become negative: at byte 90 of 100, a
        // request for 4096 yields 10, and at the end 0.
        count = std::min(count, Size(me) - file->at_);
        std::copy_n(file->bytes_.data() + file->at_, count, static_cast<char*>(to));
        file->at_ += count;
        return count;
    }
    const std::string& bytes_;
    sf_count_t at_ = 0;
    SF_INFO info_{};
    SNDFILE* file_;
};

SharedSamples Decode(std::shared_ptr<const std::string> bytes) { return SoundFile(*bytes).Decode(); }
}

const AssetKind AudioClip::Kind{{".wav"},
    [](const std::string& bytes, std::string name) -> Ref<Obj> {
        auto clip = New<AudioClip>(name, bytes);
        clip->Length(); // throws if the file is damaged
        return clip;
    },
    [](const std::string& name) -> Ref<Obj> { return Find(name); }};

Ref<AudioClip> AudioClip::Find(const std::string& name) {
    // The null entry is made before the file is read, so a name without a sound isn't looked up on
    // disk again.
    auto [known, isNew] = clips->found.try_emplace(name);
    if (isNew)
        Guard(name.c_str(), [&] {
            if (auto file = Assets::Read("sounds/" + name + ".ogg")) known->second = New<AudioClip>(name, *file);
        });
    return known->second;
}

void AudioClip::ReadHeader() const {
    if (length_) return;
    SoundFile file(*file_);
    // If this throws, length_ stays 0, so the next call reads the header again and throws again.
    length_ = file.Seconds();
    pitches_ = file.Pitches();
}

float AudioClip::Length() const {
    ReadHeader();
    return length_;
}

AudioClip::Variation AudioClip::NextVariation() {
    ReadHeader();
    const size_t count = pitches_.size();
    if (!count) return {};
    constexpr float mostDecibels = 2;
    const float decibels = std::uniform_real_distribution(-mostDecibels, mostDecibels)(random_);
    // With 4 pitches and the latest at index 2, this moves on by 1 to 3 and gives 3, 0 or 1.
    if (count > 1) latestPitch_ = (latestPitch_ + 1 + random_() % (count - 1)) % count; // never the same twice in a row
    // 12 semitones double the speed, and 2 decibels are a factor of about 1.26.
    return {std::exp2(pitches_[latestPitch_] / 12), std::pow(10.f, decibels / 20)};
}

void AudioClip::Prepare() {
    if (!IsReady() && !decoding_.valid()) decoding_ = std::async(std::launch::async, Decode, file_);
}

bool AudioClip::IsReady() const {
    constexpr float longestDecodedAtOnce = 1; // seconds
    if (samples_ || Length() <= longestDecodedAtOnce) return true;
    return decoding_.valid() && decoding_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

SharedSamples AudioClip::GetSamples() {
    // get waits for the thread, rethrows what it threw and leaves decoding_ invalid, so the result
    // must be kept in samples_.
    if (!samples_) samples_ = decoding_.valid() ? decoding_.get() : Decode(file_);
    return samples_;
}

void ReadField(Ref<AudioClip>& v, std::string_view s, Loader&) {
    std::string name(s);
    v = AudioClip::Find(name);
    if (v) return;
    LogException("sound", ("there is none named " + name).c_str());
    // Also stored under the missing name, so that later lookups find the knock and log nothing
    // more.
    v = clips->found[name] = AudioClip::Find("Knock");
}
