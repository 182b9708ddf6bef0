#pragma once
#include "engine/ui/element.h"

// A line of text that fades in, stays for a few seconds of real time, and fades out. Its object is destroyed
// afterwards, or as soon as it is deactivated.
class GuideMessage final : public Component {
public:
    void SetMessage(const std::string& message);
    void Play(const std::string& stringID, float lifetimeInSec);
    void PlayWithString(const std::string& message, float lifetimeInSec);
    Routine PlayCurves(float lifetime);

    void OnDisable() override;

private:
    void Remove();

    Child<TextLabel> messageLabel{"Message"};
    bool destroying = false;
};
