#include "platform/native/file_chooser.h"
#include "core/locale/string_util.h"
#include "engine/app/application.h"
#include "engine/object/per_game.h"
#include "engine/rx/main_thread.h"
#include "ui/framework/widget_manager.h"
#include <climits>
#include <csignal>
#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <system_error>
#include <unistd.h>

static constexpr int NotFound = 127; // the exit status of a shell that can't find the program

// Replaces this process with the file dialog of GNOME or of KDE, which prints the file's path.
[[noreturn]] static void ExecFileDialog(const char* title, const char* folder, int output) {
    prctl(PR_SET_PDEATHSIG, SIGKILL); // closes the dialog even if the game is killed
    dup2(output, STDOUT_FILENO);
    close_range(STDERR_FILENO + 1, ~0U, 0); // otherwise the game's connections would stay open as long as the dialog
    execlp("zenity", "zenity", "--file-selection", "--title", title, "--filename", folder, "--file-filter",
        "PNG, JPEG | *.png *.jpg *.jpeg *.PNG *.JPG *.JPEG", nullptr);
    execlp(
        "kdialog", "kdialog", "--title", title, "--getopenfilename", folder, "PNG, JPEG (*.png *.jpg *.jpeg)", nullptr);
    _exit(NotFound);
}

[[noreturn]] static void Fail() {
    throw std::system_error(errno, std::generic_category(), "cannot open a file chooser");
}

namespace {
struct Pipe {
    int ends[2];
    Pipe() {
        if (pipe2(ends, O_CLOEXEC | O_NONBLOCK)) Fail();
    }
    ~Pipe() {
        for (int end : ends) close(end);
    }
};

struct Chooser final : Obj {
    Pipe output;
    pid_t process;

    Chooser() {
        const std::string title = StringUtil::GetUIString("Profile_ChoosePicture"),
                          folder = Application::PicturesFolder() + "/";
        process = fork();
        if (process < 0) Fail();
        if (process == 0) ExecFileDialog(title.c_str(), folder.c_str(), output.ends[1]);
    }
    ~Chooser() override {
        Close();
        waitpid(process, nullptr, 0);
    }
    void Close() const { kill(process, SIGKILL); }
    std::string File() const {
        char path[PATH_MAX + 1];
        const ssize_t length = read(output.ends[0], path, sizeof path);
        return length > 0 ? std::string(path, size_t(length - 1)) : ""; // without the trailing newline
    }
};

struct Latest final : Obj {
    Ptr<Chooser> chooser;
};
}
static PerGame<Latest> latest;

static void WaitForChoice(Ref<Chooser> chooser, Ptr<SceneObject> receiver) {
    MainThread::Post([=] {
        if (!receiver) return; // releases the chooser, which closes the dialog
        siginfo_t end{};
        const bool isAsked = !waitid(P_PID, id_t(chooser->process), &end, WEXITED | WNOHANG | WNOWAIT);
        if (isAsked && !end.si_pid) return WaitForChoice(chooser, receiver); // the dialog is still open
        if (end.si_status == NotFound) WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NoFileChooser");
        const std::string file = chooser->File();
        file.empty() ? receiver->Send("OnError", std::string("no picture")) : receiver->Send("OnSuccess", file);
    });
}

void FileChooser::Open(Ptr<SceneObject> receiver) {
    if (latest->chooser) latest->chooser->Close();
    auto chooser = New<Chooser>();
    latest->chooser = chooser;
    WaitForChoice(chooser, receiver);
}
