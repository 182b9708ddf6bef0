// Jobs that keep the player's mailboxes in sync with the server.
#pragma once
#include "engine/math/vec2.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// In the player's own town, these replace the mailbox, unless the argument is null, and refetch it when it expires.
Routine ApplyMail(Ref<Orvo::AvatarMail> avatarMail);
Routine ApplySocialMail(Ref<Orvo::AvatarSocialMail> avatarSocialMail);

void ApplyMailChange(List<Ref<Orvo::MailChangeBase>> changes);
void ApplySocialMailChange(List<Ref<Orvo::SocialMailChangeBase>> changes);
void AcquireMail(Vec2 fxStartAt, List<Ref<Orvo::MailChangeBase>> changes); // also makes each new mail fly to the HUD
}
