#include "platform/eventlog/social_events.h"

namespace Analytics {
void OnAvatarCreate(Blueprint::Gender gender, int32_t hairRef, int32_t hairColorRef, int32_t faceRef,
    int32_t skinColorRef, int32_t /*clothRef*/, bool random) {
    ActionLog(Source::AvatarCreate)
        .Record({{Key::Gender, gender == Blueprint::Gender::Male ? 0 : 1}, {Key::HairRef, hairRef},
            {Key::HairColorRef, hairColorRef}, {Key::FaceRef, faceRef}, {Key::SkinColorRef, skinColorRef},
            {Key::Random, random ? 1 : 0}});
}
}
