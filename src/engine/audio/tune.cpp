/*
 * Turns lines of notes into sound. Add parses a line into voices, one for each instrument it
 * names, and records how long each part lasts. Render needs all lines to have been added, because
 * the start of a part depends on the lengths of those before it. It synthesizes each distinct note
 * of a voice once, and adds it wherever the voice's parts repeat it.
 */
#include "engine/audio/tune.h"
#include <cmath>
#include <limits>
#include <numbers>
#include <sstream>

static const struct {
    const char* name;
    Instrument sound;
} instruments[] = {
    {"bell", {.overtones = 0.45f, .attack = 0.002f, .fade = 0.5f}},
    {"pluck", {.overtones = 0.3f, .attack = 0.004f, .fade = 0.14f}},
    {"flute", {.overtones = 0.12f, .attack = 0.05f, .fade = 0.1f, .holds = true}},
    {"bass", {.overtones = 0.5f, .attack = 0.01f, .fade = 0.35f}},
    {"drop", {.overtones = 0, .attack = 0.003f, .fade = 0.07f, .bend = 9}},
    {"fall", {.overtones = 0.2f, .attack = 0.005f, .fade = 0.12f, .bend = -4}},
    {"brush", {.overtones = 0, .attack = 0.01f, .fade = 0.06f, .noise = 1}},
    {"wind", {.overtones = 0, .attack = 0.6f, .fade = 0.6f, .holds = true, .noise = 1}},
};

static float Frequency(const std::string& note) {      // "C#5" is 554 Hz
    static const int steps[] = {9, 11, 0, 2, 4, 5, 7}; // semitones above C, from A to G
    bool sharp = note.size() == 3 && note[1] == '#';
    // The length is checked first, so that an empty word isn't indexed, and the letter must be
    // from A to G to be an index into steps.
    if (note.size() != (sharp ? 3u : 2u) || note[0] < 'A' || note[0] > 'G' || !std::isdigit(uint8_t(note.back())))
        Loader::Bad(note, "note");
    // For "C#5" this is 0 + 1 + 60 = 61, which is 4 semitones above A4, the 57 below.
    int step = steps[note[0] - 'A'] + sharp + 12 * (note.back() - '0');
    return 440 * std::exp2(float(step - 57) / 12);
}

void Tune::Add(SettingsLine& line) {
    float beat = 0.25f, volume = 0.5f;
    line.Read("beat", beat);
    line.Read("volume", volume);
    line.Read("loops", loops_);
    std::vector<int> parts{1};
    line.Read("parts", parts);
    for (auto& instrument : instruments) {
        std::string text, word;
        line.Read(instrument.name, text);
        if (text.empty()) continue;
        Voice voice{instrument.sound, volume, 0, parts, {}};
        // With a beat of 0.07, "C5 E5 G5 -" starts notes at 0, 0.07 and 0.14, the last one 0.14
        // long, and the voice lasts 0.28 seconds. A `-` before any note is parsed as a note, and
        // fails the check in Frequency.
        for (std::istringstream words(text); words >> word; voice.seconds += beat)
            if (word == "-" && !voice.notes.empty())
                voice.notes.back().length += beat;
            else if (word != ".")
                voice.notes.push_back({voice.seconds, beat, Frequency(word)});
        for (int part : parts) lengths_[part] = std::max(lengths_[part], voice.seconds);
        voices_.push_back(std::move(voice));
    }
    line.CheckAllRead();
}

// How long a note can be heard, in multiples of its fade time. The volume that would be left then is subtracted from
// the whole note, so that it ends without a click.
static constexpr float FadesHeard = 4;

float Tune::AudibleSeconds(const Voice& voice, const Note& note) {
    const Instrument& sound = voice.instrument;
    // Unless the instrument holds, the length of a note has no effect on its sound: a pluck is
    // heard for 0.14 * 4 = 0.56 seconds, however many `-` follow it.
    return (sound.holds ? note.length : 0) + sound.fade * FadesHeard;
}

float Tune::StartOf(int part) const {
    float begin = 0;
    for (auto& [earlier, length] : lengths_)
        if (earlier < part) begin += length;
    return begin;
}

float Tune::Seconds() const {
    float all = StartOf(std::numeric_limits<int>::max());
    // A loop has to end exactly on its last beat, so the fading of its last notes doesn't lengthen
    // it.
    if (loops_) return all;
    for (auto& voice : voices_)
        for (int part : voice.parts)
            for (auto& note : voice.notes)
                all = std::max(all, StartOf(part) + note.start + AudibleSeconds(voice, note));
    return all;
}

std::vector<float> Tune::Render(const Voice& voice, const Note& note, float rate) {
    const Instrument& sound = voice.instrument;
    std::vector<float> values(size_t(AudibleSeconds(voice, note) * rate));
    float phase = 0, frequency = note.frequency, smooth = 0, fading = 1, at = 0;
    constexpr float fullCircle = 2 * std::numbers::pi_v<float>;
    const float turn = fullCircle / rate, bend = std::exp2(sound.bend / rate), left = std::exp(-FadesHeard);
    const float fade = std::exp(-1 / (sound.fade * rate)), follow = std::min(1.f, frequency * turn);
    // The fixed seed makes each rendering of a note identical.
    uint32_t random = 0x2545f491;
    for (float& value : values) {
        phase += frequency * turn;
        if (phase > fullCircle) phase -= fullCircle; // because the sine of a large number takes longer
        frequency *= bend;
        // After FadesHeard fade times, `fading` has fallen from 1 to `left`, about 0.018.
        if (!sound.holds || at > note.length) fading *= fade;
        if (sound.noise < 1) value = std::sin(phase) + sound.overtones * std::sin(2 * phase);
        if (sound.noise > 0) { // higher notes hiss more sharply, but all are equally loud
            random = random * 1664525 + 1013904223;
            smooth += follow * (float(random >> 8) / float(1 << 23) - 1 - smooth);
            // Smoothing makes noise quieter, the more so the smaller `follow` is, and the root
            // makes up for it. At 440 Hz and a rate of 44100, `follow` is about 0.063 and the
            // factor about 5.6.
            value += sound.noise * smooth * std::sqrt(2 / follow - 1);
        }
        // The first factor runs from 1 down to 0 as `fading` reaches `left`. The attack starts at
        // 0, so the note also begins without a click.
        value *= (fading - left) / (1 - left) * std::min(1.f, at / sound.attack) * voice.volume;
        at += 1 / rate;
    }
    return values;
}

Samples Tune::Render() const {
    Samples out;
    const float rate = float(out.rate);
    out.values.resize(std::max<size_t>(1, size_t(Seconds() * rate)));
    for (auto& voice : voices_) {
        // Caches the notes, because the same few are repeated all the time.
        std::map<std::pair<float, float>, std::vector<float>> made;
        for (auto& note : voice.notes) {
            // Frequency and length suffice as a key, because the cache belongs to one voice, whose
            // instrument and volume are fixed.
            auto& values = made[{note.frequency, note.length}];
            if (values.empty()) values = Render(voice, note, rate);
            for (int part : voice.parts) {
                size_t to = size_t((StartOf(part) + note.start) * rate);
                for (float value : values) out.values[to++ % out.values.size()] += value;
            }
        }
    }
    // Several voices can add up to more than 1; this bends the sum smoothly back into the range
    // from -1 to 1.
    for (float& v : out.values) v = std::tanh(v);
    return out;
}
