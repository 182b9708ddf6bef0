// Plays the notes of assets/sounds/ and writes each sound as FOLDER/NAME.ogg: make_sounds FOLDER
//   3D-Prize  celesta="C6 E6+G6 - ."  glockenspiel="C7"  beat=0.09  volume=0.4
// Each instrument on a line is a voice. The lines of a sound are played together. Each note lasts one beat, `-` holds the
// previous one, `.` is a rest, and + joins the notes of a chord. The instruments are listed below. Music is marked
// `loops`, and its last notes still sound when it begins again. Longer music has several parts, one after another, and
// parts=1,2,4 lists those in which the line's voices play. A part lasts as long as its longest voice. At the same volume,
// all instruments are equally loud.
// An effect that is often heard has a list like varies=-5,0,2. Each time, the client transposes it by another of these
// numbers of semitones, and also varies its volume. Noises can take any numbers between -1 and 1. Tones need steps that
// suit the music.
#include "engine/assets/settings_file.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <cstdio>
#include <filesystem>
#include <fluidsynth.h>
#include <functional>
#include <future>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <numbers>
#include <numeric>
#include <random>
#include <sndfile.h>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace {
constexpr char Soundfont[] = "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3"; // Debian's fluidr3mono-gm-soundfont
constexpr int Rate = 44100;

// An instrument of the soundfont. `program` is its General MIDI number, counted from 0.
struct Instrument {
    int program;
    float seat = 0;      // from -1 (left) to 1 (right)
    float ring = 1;      // multiplies the time that the soundfont's notes take to fade after their end
    int borrowed = 0;    // semitones: plays the recordings of lower notes at a higher pitch
    bool isHeld = false; // winds and strings: notes are joined, and long ones swell
    float vibrato = 0;   // cents, in long notes
    float top = 9;       // octaves above a note from which its overtones are softened
    int bank = 0;
};
// Below C7, the glockenspiel consists almost only of overtones. The clarinet's higher recordings are shrill, and the
// vibraphone's begin with a knock, so both borrow lower ones.
// Each note of the drums is a different drum: C2 is a bass drum, D2 a snare, A#5 a shaker.
// clang-format off
const std::map<std::string, Instrument> instruments{
    {"celesta",      {8, 0.2f}},
    {"glockenspiel", {9, 0.4f}},
    {"musicbox",     {10, 0.15f}},
    {"vibraphone",   {11, 0.2f, 2, 12}},
    {"marimba",      {12, 0.1f}},
    {"guitar",       {24, -0.25f, 2}},
    {"bass",         {35, 0, 2}},
    {"pizzicato",    {45, -0.2f}},
    {"harp",         {46, -0.3f, 0.4f}},
    {"strings",      {49, 0.1f, 1, 0, true, 0, 3}},
    {"horn",         {60, 0, 1, 0, true, 0, 3}},
    {"clarinet",     {71, -0.15f, 100, 16, true, 7, 1}},
    {"recorder",     {74, 0.15f, 1, 0, true, 12}},
    {"whistle",      {79, 0, 1, 0, true}},
    {"kalimba",      {108, 0.3f, 0.4f}},
    {"woodblock",    {115}},
    {"drums",        {40, -0.1f, 1, 0, false, 0, 9, 128}},
};
// clang-format on

// A sound that isn't a musical instrument's, generated from sine waves or noise.
struct Noise {
    float attack, fade; // seconds; fade: until a third of the volume is left
    bool hisses = false;
    bool holds = false; // fades only when the note has ended
    float bend = 0;     // octaves per second
};
const std::map<std::string, Noise> noises{
    {"drop", {.attack = 0.003f, .fade = 0.07f, .bend = 9}},
    {"fall", {.attack = 0.005f, .fade = 0.12f, .bend = -4}},
    {"chirp", {.attack = 0.004f, .fade = 0.05f}},
    {"brush", {.attack = 0.01f, .fade = 0.06f, .hisses = true}},
    {"tap", {.attack = 0.001f, .fade = 0.012f, .hisses = true}},
    {"wind", {.attack = 0.4f, .fade = 0.6f, .hisses = true, .holds = true}},
};

template<auto Delete> struct Deleter {
    void operator()(auto* object) const { Delete(object); }
};
template<class T, auto Delete> using Owned = std::unique_ptr<T, Deleter<Delete>>;

// Plays the soundfont's instruments, with the echo of a small room.
class Synthesizer {
public:
    Synthesizer() {
        fluid_settings_setnum(settings_.get(), "synth.sample-rate", Rate);
        fluid_settings_setnum(settings_.get(), "synth.gain", 10);
        fluid_settings_setint(settings_.get(), "synth.midi-channels", 64);
        fluid_settings_setint(settings_.get(), "synth.dynamic-sample-loading", true);
        fluid_settings_setnum(settings_.get(), "synth.reverb.room-size", 0.5);
        fluid_settings_setnum(settings_.get(), "synth.reverb.damp", 0.3);
        fluid_settings_setnum(settings_.get(), "synth.reverb.width", 1);
        fluid_settings_setnum(settings_.get(), "synth.reverb.level", 0.6);
        static std::mutex turn; // the first synthesizer fills tables that all of them use
        std::lock_guard lock(turn);
        synth_.reset(new_fluid_synth(settings_.get()));
        font_ = fluid_synth_sfload(synth_.get(), Soundfont, false);
        if (font_ == FLUID_FAILED) throw std::runtime_error(std::string("can't read ") + Soundfont);
    }
    fluid_synth_t* get() const { return synth_.get(); }

    void Select(int channel, const Instrument& instrument) {
        fluid_synth_program_select(get(), channel, font_, instrument.bank, instrument.program);
        fluid_synth_set_gen(get(), channel, GEN_VOLENVRELEASE, 1200 * std::log2(instrument.ring));
        fluid_synth_set_gen(get(), channel, GEN_COARSETUNE, float(instrument.borrowed));
        constexpr float trembles = 5.2f, usually = 8.176f; // Hertz
        fluid_synth_set_gen(get(), channel, GEN_VIBLFOFREQ, 1200 * std::log2(trembles / usually));
    }

    // Starts a note and returns its number for fluid_synth_stop. `attenuation` is in decibels, `lower` in cents.
    unsigned Start(int channel, const Instrument& instrument, int key, int force, float attenuation = 0,
        float lower = 0, bool isJoined = false) {
        Shape(channel, instrument, key, 0.5f, 0);
        fluid_synth_noteon(get(), channel, key - instrument.borrowed, force);
        std::array<fluid_voice_t*, 256> sounding{};
        fluid_synth_get_voicelist(get(), sounding.data(), int(sounding.size()), -1);
        const auto end = std::ranges::find(sounding, nullptr);
        unsigned note = 0; // the new note has the highest number
        for (auto i = sounding.begin(); i < end; ++i) note = std::max(note, fluid_voice_get_id(*i));
        for (auto i = sounding.begin(); i < end; ++i) {
            if (fluid_voice_get_id(*i) != note) continue;
            fluid_voice_gen_incr(*i, GEN_ATTENUATION, 10 * attenuation);
            fluid_voice_update_param(*i, GEN_ATTENUATION);
            fluid_voice_gen_incr(*i, GEN_FINETUNE, -lower);
            fluid_voice_update_param(*i, GEN_FINETUNE);
            if (!isJoined) continue;
            fluid_voice_gen_set(*i, GEN_VOLENVATTACK, 1200 * std::log2(0.05f)); // seconds
            fluid_voice_update_param(*i, GEN_VOLENVATTACK);
        }
        // The changes above only take effect with the next call of a fluid_synth function.
        Shape(channel, instrument, key, 0.5f, 0);
        return note;
    }

    // Sets the channel's loudness (`swell`) and vibrato (`tremble`), from 0 to 1. Louder notes are also brighter.
    void Shape(int channel, const Instrument& instrument, int key, float swell, float tremble) {
        enum { Modulation = 1, Expression = 11 };
        fluid_synth_cc(get(), channel, Expression, int(100 + 24 * swell));
        fluid_synth_cc(get(), channel, Modulation, int(127 * tremble * instrument.vibrato / 50));
        constexpr float open = 12600; // cents above MIDI's lowest key
        const float top = 100 * float(key) + 1200 * (instrument.top + 0.5f * swell - 0.25f);
        fluid_synth_set_gen(get(), channel, GEN_FILTERFC, std::min(0.f, top - open));
    }

private:
    Owned<fluid_settings_t, delete_fluid_settings> settings_{new_fluid_settings()};
    Owned<fluid_synth_t, delete_fluid_synth> synth_;
    int font_;
};

// Measures how loud and how much too high each key of the soundfont is. Its recordings differ by up to 20 dB and 40
// cents, even within an instrument.
class KeyMeter {
public:
    struct Result {
        float decibels, cents;
    };
    Result Measure(const Instrument& instrument, int key) {
        auto [known, isNew] = results_.try_emplace({&instrument, key});
        if (!isNew) return known->second;
        Synthesizer synth; // a new one each time, because what a used one has played before would change the result
        synth.Select(0, instrument);
        synth.Start(0, instrument, key, 80);
        std::vector<float> left(Rate * 4 / 5), right(left.size());
        fluid_synth_write_float(synth.get(), int(left.size()), left.data(), 0, 1, right.data(), 0, 1);
        const auto middle = left.begin() + int(left.size() / 2); // the louder half counts: bowed notes start softly
        const float power = std::max(std::inner_product(left.begin(), middle, left.begin(), 0.f),
            std::inner_product(middle, left.end(), middle, 0.f));
        return known->second = {10 * std::log10(power / float(left.size() / 2)), CentsAbove(key, left)};
    }

private:
    // Returns how many cents the sound is above the key. Shifts the key's frequency to 0, so that what remains is the
    // difference.
    static float CentsAbove(int key, const std::vector<float>& sound) {
        const float turn = 2 * std::numbers::pi_v<float> * 440 * std::exp2(float(key - 69) / 12) / Rate;
        const std::complex<float> step = std::polar(1.f, -turn);
        const float follow = turn / 18; // slow enough to ignore overtones
        std::complex<float> back = 1, smooth, smoother, difference;
        for (float value : sound) {
            const auto before = smoother;
            smooth += (value * (back *= step) - smooth) * follow;
            smoother += (smooth - smoother) * follow;
            difference += smoother * std::conj(before);
        }
        constexpr float most = 50; // limits the result for drums, which have no pitch
        return std::clamp(1200 * std::log2(1 + std::arg(difference) / turn), -most, most);
    }

    std::map<std::pair<const Instrument*, int>, Result> results_;
};

struct Note {
    float start, length; // seconds
    int key;             // 60 is C4
    int inChord;         // the note's index in its chord
    bool isStrong;       // on every second beat
    float phrase = 0;    // where the note is in its phrase, from 0 to 1; a phrase ends with a rest
};
struct Voice {
    const Instrument* instrument = nullptr; // null: noise
    const Noise* noise = nullptr;
    float volume;
    std::vector<int> parts;
    std::vector<Note> notes;
    float seconds = 0;
};

using Score = std::multimap<float, std::function<void()>>; // what to do after how many seconds

class Tune {
public:
    void Add(SettingsLine& line);                  // adds its voices
    std::vector<float> Play(KeyMeter& keys) const; // stereo: two values per frame
    std::string Comment() const;                   // the file's comment for the client, such as "varies=-5,0,2"

private:
    float StartOf(int part) const;
    void PlayInstruments(KeyMeter& keys, std::vector<float>& out) const;
    void Write(const Voice& voice, int channel, Synthesizer& synth, KeyMeter& keys, Score& score) const;
    void PlayNoise(const Voice& voice, const Note& note, float* out, const float* end) const;
    std::vector<Voice> voices_;
    std::map<int, float> lengths_; // seconds of each part
    bool loops_ = false;
    std::vector<float> varies_;
};

int Key(const std::string& note) {
    static const int steps[] = {9, 11, 0, 2, 4, 5, 7}; // semitones above C, from A to G
    bool sharp = note.size() == 3 && note[1] == '#';
    if (note.size() != (sharp ? 3u : 2u) || note[0] < 'A' || note[0] > 'G' || !std::isdigit(uint8_t(note.back())))
        Loader::ThrowExpected(note, "note");
    return 12 * (note.back() - '0' + 1) + steps[note[0] - 'A'] + sharp;
}

void Tune::Add(SettingsLine& line) {
    float beat = 0.25f, volume = 0.5f;
    line.Read("beat", beat);
    line.Read("volume", volume);
    line.Read("loops", loops_);
    line.Read("varies", varies_);
    if (loops_ && !varies_.empty()) line.Fail("music doesn't vary");
    std::vector<int> parts{1};
    line.Read("parts", parts);
    auto add = [&](const std::string& instrument, Voice voice) {
        std::string text, word;
        line.Read(instrument, text);
        if (text.empty()) return;
        int chord = 0; // the number of notes in the last chord
        bool strong = true;
        size_t phrase = 0; // the index of its first note
        auto endPhrase = [&] {
            for (size_t i = phrase; i < voice.notes.size(); ++i) {
                const float begin = voice.notes[phrase].start;
                voice.notes[i].phrase = (voice.notes[i].start - begin) / (voice.seconds - begin);
            }
            phrase = voice.notes.size();
        };
        for (std::istringstream words(text); words >> word; voice.seconds += beat, strong = !strong) {
            if (word == "-")
                for (int i = 0; i < chord; ++i) voice.notes.end()[-1 - i].length += beat;
            else if (word == ".")
                endPhrase();
            else {
                chord = 0;
                std::string name;
                for (std::istringstream names(word); std::getline(names, name, '+'); ++chord)
                    voice.notes.push_back({voice.seconds, beat, Key(name), chord, strong});
            }
        }
        endPhrase();
        for (int part : parts) lengths_[part] = std::max(lengths_[part], voice.seconds);
        voices_.push_back(std::move(voice));
    };
    for (auto& [name, instrument] : instruments) add(name, {&instrument, nullptr, volume, parts, {}});
    for (auto& [name, noise] : noises) add(name, {nullptr, &noise, volume, parts, {}});
    line.CheckAllRead();
}

float Tune::StartOf(int part) const {
    float begin = 0;
    for (auto& [earlier, length] : lengths_)
        if (earlier < part) begin += length;
    return begin;
}

void Tune::PlayInstruments(KeyMeter& keys, std::vector<float>& out) const {
    Synthesizer synth; // a new one each time, because a used one echoes differently
    Score score;
    int channel = -1;
    for (auto& voice : voices_) {
        if (!voice.instrument) continue;
        synth.Select(++channel, *voice.instrument);
        enum { Pan = 10, Reverb = 91 };
        fluid_synth_cc(synth.get(), channel, Pan, loops_ ? int(64 + 63 * voice.instrument->seat) : 64);
        fluid_synth_cc(synth.get(), channel, Reverb, loops_ ? 80 : 30);
        Write(voice, channel, synth, keys, score);
    }
    if (channel < 0) return;
    size_t done = 0;
    auto playUntil = [&](size_t frame) {
        if (frame <= done) return;
        float* at = out.data() + 2 * done;
        fluid_synth_write_float(synth.get(), int(frame - done), at, 0, 2, at, 1, 2);
        done = frame;
    };
    for (auto& [time, act] : score) { // a note that begins adds its end to the score
        playUntil(size_t(time * Rate));
        act();
    }
    playUntil(out.size() / 2);
}

void Tune::Write(const Voice& voice, int channel, Synthesizer& synth, KeyMeter& keys, Score& score) const {
    constexpr float pi = std::numbers::pi_v<float>;
    const Instrument& instrument = *voice.instrument;
    std::minstd_rand random; // always the same, so that each build makes the same music
    auto upTo = [&](float most) { return loops_ ? most * float(random()) / float(random.max()) : 0; };
    float middle = 0;
    for (auto& note : voice.notes) middle += float(note.key) / float(voice.notes.size());
    for (int part : voice.parts)
        for (auto& note : voice.notes) {
            // Strong beats are louder, and so are a phrase's middle and its high notes.
            const float accent = (note.isStrong ? 4.f : -4.f) + 8 * std::sin(pi * note.phrase);
            const float force = 75 + accent + (float(note.key) - middle) / 3 + upTo(6);
            const auto measured = keys.Measure(instrument, note.key);
            const float attenuation = measured.decibels + 20 - 20 * std::log10(voice.volume);
            // A phrase slows down a little at its end. The notes of a plucked chord follow each other.
            float start = StartOf(part) + note.start + upTo(0.006f);
            if (loops_) start += 0.015f * note.phrase * note.phrase;
            if (loops_ && !instrument.isHeld) start += 0.01f * float(note.inChord);
            const float end = start + note.length + (instrument.isHeld ? 0.02f : -0.02f);
            score.emplace(start, [=, &synth, &score, &instrument] {
                const bool isJoined = instrument.isHeld && note.phrase > 0;
                auto number =
                    synth.Start(channel, instrument, note.key, int(force), attenuation, measured.cents, isJoined);
                score.emplace(end, [&synth, number] { fluid_synth_stop(synth.get(), number); });
            });
            constexpr float isLong = 0.7f, step = 0.03f;
            if (!instrument.isHeld || note.inChord || note.length < isLong) continue;
            for (float at = 0; at < note.length; at += step) {
                const float swell = 0.2f + 0.8f * std::sin(pi * at / note.length);
                const float tremble = std::clamp((at - 0.3f) / 0.5f, 0.f, 1.f);
                score.emplace(start + at,
                    [=, &synth, &instrument] { synth.Shape(channel, instrument, note.key, swell, tremble); });
            }
        }
}

void Tune::PlayNoise(const Voice& voice, const Note& note, float* out, const float* end) const {
    const Noise& sound = *voice.noise;
    float phase = 0, frequency = 440 * std::exp2(float(note.key - 69) / 12), smooth = 0, low = 0, fading = 1, at = 0;
    constexpr float turn = 2 * std::numbers::pi_v<float> / Rate;
    const float bend = std::exp2(sound.bend / Rate), fade = std::exp(-1 / (sound.fade * Rate));
    const float follow = std::min(1.f, frequency * turn);
    std::minstd_rand random(unsigned(end - out)); // each note hisses differently
    for (; out < end && fading > 0.001f; out += 2, at += 1.f / Rate) {
        if (!sound.holds || at > note.length) fading *= fade;
        float value = std::sin(phase += frequency * turn);
        frequency *= bend;
        if (sound.hisses) { // noise around the note's frequency, equally loud for all notes
            smooth += follow * (2 * float(random()) / float(random.max()) - 1 - smooth);
            low += follow / 4 * (smooth - low);
            value = (smooth - low) * std::sqrt(2 / follow - 1);
        }
        value *= fading * std::min(1.f, at / sound.attack) * voice.volume;
        out[0] += value;
        out[1] += value;
    }
}

std::vector<float> Tune::Play(KeyMeter& keys) const {
    constexpr float longestEcho = 4; // seconds
    const float seconds = StartOf(std::numeric_limits<int>::max());
    std::vector<float> out(2 * size_t((seconds + longestEcho) * Rate));
    PlayInstruments(keys, out);
    for (auto& voice : voices_)
        if (voice.noise)
            for (int part : voice.parts)
                for (auto& note : voice.notes) {
                    size_t at = 2 * size_t((StartOf(part) + note.start) * Rate);
                    PlayNoise(voice, note, out.data() + at, out.data() + out.size());
                }
    size_t length = 2 * size_t(seconds * Rate);
    if (loops_) {
        for (size_t i = length; i < out.size(); ++i) out[i % length] += out[i];
        out.resize(length);
    } else {
        constexpr float silence = 0.01f;
        while (out.size() > 2 && std::abs(out.end()[-1]) < silence && std::abs(out.end()[-2]) < silence)
            out.resize(out.size() - 2);
        const size_t fade = std::min<size_t>(out.size(), Rate / 10);
        for (size_t i = 0; i < fade; ++i) out.end()[-1 - int(i)] *= float(i) / float(fade);
    }
    double energy[2]{1e-9, 1e-9}; // of the left and the right side
    for (size_t i = 0; i < out.size(); ++i) energy[i % 2] += out[i] * out[i];
    const float balance = float(std::pow(energy[0] / energy[1], 0.25));
    for (size_t i = 0; i < out.size(); ++i) out[i] *= i % 2 ? balance : 1 / balance;
    // A sound whose peaks are too high becomes quieter as a whole. This leaves room for the encoder and other sounds.
    constexpr float highest = 0.9f;
    float peak = highest;
    for (float value : out) peak = std::max(peak, std::abs(value));
    for (float& value : out) value *= highest / peak;
    return out;
}

std::string Tune::Comment() const {
    std::ostringstream text;
    for (float by : varies_) text << (text.tellp() ? "," : "varies=") << by;
    return text.str();
}

void Write(const std::string& file, const std::vector<float>& sound, const std::string& comment) {
    SF_INFO info{};
    info.samplerate = Rate;
    info.channels = 2;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    Owned<SNDFILE, sf_close> out(sf_open(file.c_str(), SFM_WRITE, &info));
    if (!out) throw std::runtime_error(file + ": " + sf_strerror(nullptr));
    if (!comment.empty()) sf_set_string(out.get(), SF_STR_COMMENT, comment.c_str());
    constexpr size_t most = 8192; // The encoder crashes if it gets more at once, because it puts them on its stack.
    for (size_t i = 0; i < sound.size(); i += most)
        sf_writef_float(out.get(), sound.data() + i, sf_count_t(std::min(most, sound.size() - i) / 2));
    out.reset();
    // Reads the length back, because closing the file doesn't report that the disk is full.
    SF_INFO written{};
    Owned<SNDFILE, sf_close> readable(sf_open(file.c_str(), SFM_READ, &written));
    if (written.frames != sf_count_t(sound.size() / 2)) throw std::runtime_error("can't write all of " + file);
}
}

int main(int count, char** words) try {
    if (count != 2) {
        std::fputs("usage: make_sounds FOLDER\n", stderr);
        return 2;
    }
    std::filesystem::create_directories(words[1]);
    const char* none[] = {nullptr};
    fluid_audio_driver_register(none); // nothing is played aloud, but newer versions would warn about SDL for each tune
    std::map<std::string, Tune> tunes;
    for (auto& line : ReadAllSettings("sounds")) tunes[line.name].Add(line);
    // Several threads each take the next tune, last names first, because those are the longest.
    std::mutex turn;
    auto next = tunes.rbegin();
    auto work = [&] {
        KeyMeter keys;
        while (true) {
            std::unique_lock lock(turn);
            if (next == tunes.rend()) return;
            auto& [name, tune] = *next++;
            lock.unlock();
            Write(words[1] + ("/" + name) + ".ogg", tune.Play(keys), tune.Comment());
        }
    };
    std::vector<std::future<void>> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::async(std::launch::async, work);
    for (auto& worker : workers) worker.get();
} catch (std::exception& e) {
    std::fprintf(stderr, "%s\n", e.what());
    return 1;
}
