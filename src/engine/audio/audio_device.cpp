/*
 * Connects the mixer to an SDL audio device. Once per frame, Update passes the current voices to
 * the mixer, and SDL calls Fill on its own thread to fetch the mixed sound. Both threads use
 * mixer_, so it is changed only under the device lock. Suspend has to be called repeatedly: the
 * first calls fade the voices out, and a later one finds silence and closes the device.
 */
#include "engine/audio/audio_device.h"
#include "engine/audio/audio_source.h"
#include "engine/time/time.h"
#include <SDL.h>
#include <fcntl.h>
#include <stdexcept>
#include <unistd.h>

namespace {
// Discards the many messages that the system's driver prints if there is no sound card.
class SilencedErrors {
public:
    SilencedErrors() {
        int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        dup2(nowhere, STDERR_FILENO);
        close(nowhere);
    }
    ~SilencedErrors() {
        dup2(errors_, STDERR_FILENO);
        close(errors_);
    }

private:
    // Initialized before the constructor's body runs, so it still refers to the real error stream,
    // which the destructor restores.
    const int errors_ = fcntl(STDERR_FILENO, F_DUPFD_CLOEXEC, 0);
};
}

AudioDevice::AudioDevice() {
    SilencedErrors silence;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) || !Open()) {
        std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        throw std::runtime_error(reason);
    }
}

bool AudioDevice::Open() {
    SDL_AudioSpec wanted{};
    wanted.freq = Rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.callback = &Fill;
    wanted.userdata = this;
    // Allowing no changes (the last 0) makes SDL convert to the hardware's format, so Fill can
    // rely on stereo floats at Rate.
    device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (device_) SDL_PauseAudioDevice(device_, 0);
    return device_ != 0;
}

AudioDevice::~AudioDevice() {
    SDL_CloseAudioDevice(device_);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioDevice::Fill(void* me, uint8_t* out, int bytes) {
    static_cast<AudioDevice*>(me)->mixer_.Mix(reinterpret_cast<float*>(out), bytes / int(2 * sizeof(float)), Rate);
}

void AudioDevice::Close() {
    if (device_) SDL_CloseAudioDevice(std::exchange(device_, 0));
    triedAt_ = LongAgo;
}

void AudioDevice::Suspend() {
    if (!device_) return;
    auto voices = AudioSource::Voices();
    for (auto& voice : voices) voice.left = voice.right = 0; // silent; the mixer keeps their positions in the clips
    // The voices are collected before locking, because that may decode clips, and Fill can't run
    // while the lock is held.
    SDL_LockAudioDevice(device_);
    mixer_.SetVoices(std::move(voices));
    const bool isSilent = mixer_.IsSilent();
    SDL_UnlockAudioDevice(device_);
    if (isSilent) Close();
}

// Reopens the device, with a pause between the attempts. The system's sound server may have restarted, and doesn't
// report when it is ready.
void AudioDevice::TryReopen() {
    constexpr double pause = 3;
    if (Time::unscaled - triedAt_ < pause) return;
    Close();
    // Must follow Close, which resets triedAt_ so that sound returns without a pause after
    // Suspend.
    triedAt_ = Time::unscaled;
    SilencedErrors silence;
    Open();
}

void AudioDevice::Update() {
    auto voices = AudioSource::Voices();
    SDL_LockAudioDevice(device_);
    mixer_.SetVoices(std::move(voices));
    SDL_UnlockAudioDevice(device_);
    // SDL also reports a closed device as stopped, so this reopens it after Suspend.
    if (SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED) TryReopen();
}
