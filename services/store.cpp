// The file: a line with the checksum of all that follows, a line with the clock's lead in ticks, then for each record a
// line "TYPE NUMBER SIZE" and its bytes.
#include "services/store.h"
#include "engine/app/log.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "engine/device/digest.h"
#include "protocol/message.h"
#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <sstream>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

// These two are stored as records, so that older versions of the game preserve them.
static const Store::Key latestChange{"Moment.LatestChange", 0}, catchUp{"Span.CatchUp", 0};

static std::string ChecksumLine(std::string_view body) { return ToHex(Xxh128(body)) + '\n'; }

static std::string FirstLine(std::string_view bytes) { return std::string(bytes.substr(0, bytes.find('\n'))); }

static std::string FreeName(const std::string& start) {
    int number = 1;
    while (fs::exists(start + std::to_string(number))) ++number;
    return start + std::to_string(number);
}

static std::string RenameDamagedFile(const std::string& file) { // returns its new name
    std::string name = FreeName(file + ".damaged");
    fs::rename(file, name);
    return name;
}

// Returns what a link leads to, even if that file doesn't exist yet. Otherwise the first change would replace the link
// with a new file.
static std::string FollowLink(const fs::path& file) {
    std::error_code none;
    if (!fs::is_symlink(file, none)) return file;
    return fs::weakly_canonical(file.parent_path() / fs::read_symlink(file));
}

Store::Store(std::string file) : file_(FollowLink(file)) {
    if (file_.empty()) return;
    Lock();
    try {
        Load();
    } catch (...) {
        close(lock_);
        throw;
    }
}

Store::~Store() {
    if (lock_ >= 0) close(lock_);
}

// The file itself can't be locked, because each change replaces it with a new one.
void Store::Lock() {
    fs::create_directories(fs::absolute(file_).parent_path());
    lock_ = open((file_ + ".lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0600);
    if (lock_ < 0) throw WriteFailure(file_ + ".lock", errno);
    if (flock(lock_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return; // some network drives have no locks
    close(lock_);
    throw std::runtime_error(file_ + " is in use by another game. Close that game first, or join it: ./run --join");
}

void Store::Load() {
    if (!fs::exists(file_)) return;
    auto bytes = fs::is_regular_file(file_) ? ReadFile(file_) : std::nullopt;
    if (!bytes) throw std::runtime_error("cannot read " + file_);
    if (auto content = Read(*bytes)) {
        content_ = std::move(*content);
        ownChecksums_.insert(FirstLine(*bytes));
        return;
    }
    damaged_ = RenameDamagedFile(file_);
    Log::Warning(file_ + " is damaged. It has been renamed to " + damaged_ + ", and a new game begins.");
}

int64_t Store::TicksAt(const Key& key) const {
    auto kept = content_.records.find(key);
    return kept == content_.records.end() ? 0 : std::stoll(kept->second);
}

DateTime Store::LatestChange() const { return {TicksAt(latestChange)}; }

TimeSpan Store::TemporaryClockLead() const { return {TicksAt(catchUp)}; }

void Store::SetTemporaryClockLead(TimeSpan span) {
    Apply({{catchUp, span == TimeSpan() ? std::nullopt : std::optional(std::to_string(span.ticks))}});
}

void Store::Apply(const Changes& changes, DateTime at) {
    auto isNew = [this](auto& change) {
        auto& [key, bytes] = change;
        auto kept = content_.records.find(key);
        return kept == content_.records.end() ? bytes.has_value() : bytes != kept->second;
    };
    if (std::ranges::none_of(changes, isNew)) return; // most turns change nothing
    Content next = content_;
    for (auto& [key, bytes] : changes)
        if (bytes)
            next.records[key] = *bytes;
        else
            next.records.erase(key);
    if (at > LatestChange()) next.records[latestChange] = std::to_string(at.ticks);
    Replace(std::move(next));
}

void Store::AddToPermanentClockLead(TimeSpan span) { Replace({content_.records, content_.lead + span}); }

// Throws if the file now contains another town. While the game runs, a player may restore a backup, or a synchronised
// folder may bring the town from another computer, where it has been played since. From then on nothing is saved, so that
// the other town isn't overwritten. This one is kept in a file of its own.
void Store::RefuseIfReplaced() {
    if (!isReplaced_) {
        auto found = ReadFile(file_);
        bool isUnreadable = !found && access(file_.c_str(), R_OK) && errno == EACCES; // another user's, or root's
        if (!isUnreadable && (!found || ownChecksums_.contains(FirstLine(*found)) || !Read(*found))) return;
        std::string kept = FreeName(file_ + ".replaced");
        WriteFile(kept, Write(content_));
        isReplaced_ = true;
        Log::Warning(file_ + " has been replaced. Start the game again to play that town. To go on with this one: " +
                     "./run --save \"" + kept + '"');
    }
    throw WriteFailure(file_, ECANCELED);
}

void Store::Replace(Content content) {
    if (!file_.empty()) {
        std::string bytes = Write(content);
        NewFile file(file_);
        file.Write(bytes);
        file.Sync();
        RefuseIfReplaced();
        ownChecksums_.insert(FirstLine(bytes));
        file.Finish();
    }
    content_ = std::move(content);
}

std::string Store::Write(const Content& content) {
    std::ostringstream body;
    body << content.lead.ticks << '\n';
    for (auto& [key, bytes] : content.records)
        body << key.first << ' ' << key.second << ' ' << bytes.size() << '\n' << bytes;
    return ChecksumLine(body.view()).append(body.view());
}

std::optional<Store::Content> Store::Read(std::string_view bytes) {
    std::string_view body = bytes.substr(bytes.find('\n') + 1);
    if (!bytes.starts_with(ChecksumLine(body))) return std::nullopt;
    std::istringstream in{std::string(body)};
    Content content;
    in >> content.lead.ticks;
    in.ignore();
    while (in && in.peek() != EOF) {
        Key key;
        size_t size = 0;
        if (!(in >> key.first >> key.second >> size) || size > body.size()) return std::nullopt;
        std::string record(size, '\0');
        in.ignore().read(record.data(), std::streamsize(size));
        const RecordType* type = FindRecord(key.first);
        if (type && !ReadMessage(*type, record)) return std::nullopt;
        content.records[key] = std::move(record);
    }
    return in ? std::optional(content) : std::nullopt;
}
