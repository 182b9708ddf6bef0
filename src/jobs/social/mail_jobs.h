// Jobs that keep the player's mail boxes in step with the server.
#pragma once
#include "engine/math/vec2.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Only in the player's own town: takes the whole box, unless it is null, and fetches it again when it expires.
Routine ApplyMail(Ref<Orvo::AvatarMail> avatarMail);
Routine ApplySocialMail(Ref<Orvo::AvatarSocialMail> avatarSocialMail);

void ApplyMailChange(List<Ref<Orvo::MailChangeBase>> changes);
void ApplySocialMailChange(List<Ref<Orvo::SocialMailChangeBase>> changes);
void AcquireMail(Vec2 fxStartAt, List<Ref<Orvo::MailChangeBase>> changes); // and each new mail flies to the HUD
}
