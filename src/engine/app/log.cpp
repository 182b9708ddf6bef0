/*
 * Moves a line to the main thread, removes its secrets, shows it and then emits it to subscribers.
 */
#include "engine/app/log.h"
#include "engine/app/secrets.h"
#include "engine/object/per_game.h"
#include "engine/rx/main_thread.h"
#include "engine/rx/subject.h"
#include <cstdio>

namespace {
struct LogStream final : Obj {
    Subject<LogLine> lines;
    bool delivering = false;
};

PerGame<LogStream> stream;
}

Stream<LogLine> Log::Lines() { return stream->lines.AsStream(); }

static void Show(const LogLine& line) {
    if (Log::console)
        Log::console(line);
    else
        std::fprintf(stderr, "%s\n", line.FullText().c_str());
}

void Log::Write(LogLine line) {
    if (!MainThread::IsCurrent()) return MainThread::Post([line = std::move(line)] { Write(line); });
    line.text = WithoutSecrets(std::move(line.text));
    Show(line);
    // A line that a subscriber logs during delivery is shown but not emitted, because a subscriber
    // that logs on each line would otherwise recurse without end.
    if (!stream || stream->delivering) return;
    Ref<LogStream> keep(&*stream); // a subscriber may end the game, which releases the stream
    keep->delivering = true;
    try {
        keep->lines.OnNext(line);
    } catch (const std::exception& e) {
        Show({LogType::Exception, e.what(), "log"});
    }
    keep->delivering = false;
}
