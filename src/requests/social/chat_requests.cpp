#include "requests/social/chat_requests.h"
#include "core/jobs/job_helper.h"
#include "ui/framework/not_open_yet.h"

void NetworkHelper::SendOneToOneChatPropose(int64_t /*targetAvatarId*/, Action<> nextFun) {
    NotOpenYet::Refuses("OneToOneWait Widget"); // TODO the request, with the screens of the one-to-one chat
    JobHelper::Push(nextFun);
}
