/*
 * Reads both IDs from the account at each call and stores nothing.
 */
#include "net/auth_context.h"
#include "core/game/game_manager.h"
#include "state/session/account_info.h"

int64_t IAuthContext::UserID() const { return GameManager->Account->UserID(); }

int64_t IAuthContext::AvatarID() const { return GameManager->Account->AvatarID(); }
