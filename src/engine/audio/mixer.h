#pragma once
#include "engine/audio/samples.h"
#include <cstdint>

// Mixes voices into a stereo sound. Their volume never changes abruptly, because that would click. Loops change more
// slowly, because music and rain shouldn't be cut off.
class Mixer {
public:
    struct Voice {
        uint64_t id = 0; // a new ID each time a clip is played
        SharedSamples samples;
        bool loop = false;
        float left = 1, right = 1; // volume
        float speed = 1;
        float from = 0; // seconds after the clip's beginning
    };
    // Replaces the list of voices to play. Voices that are already playing continue, and those no longer in the list
    // fade out quickly.
    void SetVoices(std::vector<Voice> voices);
    void Mix(float* out, int frames, int rate); // out: two values per frame
    bool IsSilent() const;

private:
    struct Playing {
        Voice voice;
        float left, right; // the current volume
        double at;         // position in frames
        bool IsAudible() const;
    };
    static void Mix(Playing& playing, float* out, int count, int rate);
    std::vector<Playing> playing_;
};
