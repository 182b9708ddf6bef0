/*
 * Tracks which sources are playing by the clock alone, and describes them as voices for the mixer.
 * Enabled sources register in all_, which Voices goes through to prepare clips and to compute the
 * volume for each ear from the listener's position. Each Play takes a new ID, by which the mixer
 * tells a restart from a voice that continues.
 */
#include "engine/audio/audio_source.h"
#include "engine/object/component_type.h"
#include <algorithm>
#include <cmath>

COMPONENT(AudioSource, Component, (clip, volume, loop, playsAtOnce, spatialBlend, minDistance, maxDistance))
COMPONENT(AudioListener, Component)

void AudioSource::OnEnable() {
    all_.push_back(this);
    if (playsAtOnce) Play();
}

void AudioSource::OnDisable() {
    Stop();
    std::erase(all_, this);
}

void AudioSource::Play() {
    playing_ = clip && On();
    variation_ = playing_ && !loop ? clip->NextVariation() : AudioClip::Variation();
    startedAt_ = Time::unscaled;
    from_ = 0;
    static uint64_t last = 0;
    id_ = ++last;
}

void AudioSource::PlayFrom(float seconds) {
    // Comes first, because Play resets both startedAt_ and from_.
    Play();
    startedAt_ -= seconds;
    from_ = seconds;
}

void AudioSource::Soften(float factor) { variation_.volume *= factor; }

void AudioSource::Stop() { playing_ = false; }

bool AudioSource::IsPlaying() const {
    // A clip of 2 seconds at speed 1.25 ends after 1.6 seconds.
    return playing_ && clip && (loop || PlayedFor() * variation_.speed < clip->Length());
}

float AudioSource::PlayedFor() const { return float(Time::unscaled - startedAt_); }

Mixer::Voice AudioSource::ToVoice() const {
    float near = 1, aside = 0;
    if (auto ear = AudioListener::Current()) {
        Vec3 way = object->WorldPosition() - ear->object->WorldPosition();
        float distance = Length(way);
        // With distances from 1 to 50, a source 25.5 away gets 0.5. The lower bound avoids a
        // division by zero if both distances are equal.
        near = 1 - std::clamp((distance - minDistance) / std::max(maxDistance - minDistance, 1e-3f), 0.f, 1.f);
        // Closer sounds are panned less, so that they don't jump from ear to ear as they pass.
        constexpr float middle = 4; // metres
        aside = Dot(way, ear->object->Right()) / std::max(distance, middle);
    }
    float loud = volume * variation_.volume * std::lerp(1.f, near, spatialBlend);
    // A source 2 metres to the right has aside = 0.5, so at full blend the left ear gets half the
    // volume and the right ear all of it.
    auto side = [&](float towards) { return loud * std::min(1.f, 1 + aside * towards * spatialBlend); };
    return {id_, clip->GetSamples(), loop, side(-1), side(1), variation_.speed, from_};
}

std::vector<Mixer::Voice> AudioSource::Voices() {
    std::vector<Mixer::Voice> voices;
    for (auto* s : all_) {
        if (s->nextClip) s->nextClip->Prepare();
        if (!s->IsPlaying()) continue;
        s->clip->Prepare();
        // A clip that is still being decoded is left out, and joins in a later frame.
        if (s->clip->IsReady()) voices.push_back(s->ToVoice());
    }
    return voices;
}
