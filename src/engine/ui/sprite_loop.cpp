/*
 * Plays numbered sprites as an animation, and reveals a label's text character by character. Both
 * add up frame time in Update and write the result to a widget on the same object. Each stops by a
 * flag that its restart method resets.
 */
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include <algorithm>
#include <cctype>

COMPONENT(SpriteLoop, Component, (prefix, framesPerSecond, loop))
COMPONENT(Typewriter, Component, (charactersPerSecond, onFinished))

void SpriteLoop::FindFrames() {
    frames_.clear();
    auto sprite = Get<SpriteView>();
    std::string start = prefix.empty() ? sprite->spriteName : prefix;
    // The current sprite names the series: coin03 gives coin.
    if (prefix.empty())
        while (!start.empty() && std::isdigit(uint8_t(start.back()))) start.pop_back();
    for (auto& name : gfx::Sprites->Names(start))
        if (name.size() > start.size() && name.find_first_not_of("0123456789", start.size()) == name.npos)
            frames_.push_back(name);
    std::ranges::stable_sort(frames_, {}, &std::string::size); // shorter names first, so that 9 comes before 10
}

void SpriteLoop::ResetToBeginning() {
    // Searches again on every restart, so that a changed prefix or sprite takes effect.
    FindFrames();
    frame_ = 0;
    time_ = 0;
    playing_ = true;
    Show();
}

void SpriteLoop::PlayOnce() {
    SetActive(true);
    ResetToBeginning();
    once_ = true;
}

void SpriteLoop::Show() {
    if (frame_ < frames_.size()) Get<SpriteView>()->spriteName = frames_[frame_];
}

void SpriteLoop::Update() {
    if (!playing_ || framesPerSecond <= 0) return;
    float length = 1 / float(framesPerSecond);
    // Keeps the remainder: at 10 frames per second, a delta of 0.25 advances two frames and leaves
    // 0.05.
    for (time_ += Time::delta; time_ >= length; time_ -= length) {
        if (frame_ + 1 < frames_.size())
            ++frame_;
        else if (loop && !once_)
            frame_ = 0;
        else {
            playing_ = false;
            // once_ overrides loop, and is cleared here so that a later restart can loop again.
            if (std::exchange(once_, false)) return SetActive(false);
            break;
        }
    }
    Show();
}

// ---- Typewriter
void Typewriter::Restart() {
    shown_ = 0;
    done_ = false;
    Get<TextLabel>()->visibleCharacters = 0;
}

void Typewriter::Finish() {
    // Finishes once per Restart, however often it is called. The flag is set before the callback,
    // which may therefore restart the text.
    if (std::exchange(done_, true)) return;
    Get<TextLabel>()->visibleCharacters = -1;
    Call(onFinished);
}

void Typewriter::Update() {
    if (done_) return;
    auto label = Get<TextLabel>();
    shown_ += Time::delta * float(charactersPerSecond);
    label->visibleCharacters = int(shown_);
    // An empty text finishes in its first Update.
    if (size_t(shown_) >= label->CurrentLayout().glyphs.size()) Finish();
}
