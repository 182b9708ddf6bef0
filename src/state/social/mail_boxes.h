// The player's three mailboxes.
#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

class JobTimer;

// Mail from the game.
class MailBoxData : public LockableBase {
public:
    explicit MailBoxData(Ref<Orvo::AvatarMail> mail) { Set(mail); }
    void Set(Ref<Orvo::AvatarMail> mail);
    List<Ref<Orvo::Mail>> Items = New<List<Ref<Orvo::Mail>>>();
    Value<DateTime> WillExpireAt, UpdatedAt; // when to fetch again (server time); the last change between fetches
    Ref<JobTimer> nextFetch;                 // waits until WillExpireAt; may be null, as in another player's town
};

// Gifts and thanks from other players.
class SocialMailBoxData : public LockableBase {
public:
    explicit SocialMailBoxData(Ref<Orvo::AvatarSocialMail> mail) { Set(mail); }
    void Set(Ref<Orvo::AvatarSocialMail> mail);
    List<Ref<Orvo::SocialMail>> Items = New<List<Ref<Orvo::SocialMail>>>();
    Value<DateTime> WillExpireAt, UpdatedAt;
    Ref<JobTimer> nextFetch;
};

class NoticeMailBoxData : public LockableBase {
public:
    explicit NoticeMailBoxData(List<Ref<Orvo::NoticeMail>> notice)
        : Items(notice ? notice : New<List<Ref<Orvo::NoticeMail>>>()) {}
    List<Ref<Orvo::NoticeMail>> Items;
    Value<DateTime> UpdatedAt;
};
