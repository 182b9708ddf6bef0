// Events of the system, the log, and files that outlast the program.
#include "engine/app/preferences.h"
#include "engine/assets/files.h"
#include "engine/assets/new_file.h"
#include "engine/object/component.h"
#include "environment.h"
#include "game_test.h"
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <pwd.h>
#include <sstream>
#include <sys/wait.h>
#include <thread>

// Each test has its own data folder, so the preferences file starts out missing and can be damaged
// freely.
class ApplicationTest : public GameTest {
protected:
    std::string file = Application::DataFolder() + "/preferences.txt";

    void Restart() { // keeps the data folder
        // Drops the preferences held in memory, so that the next access has to read the file.
        EndGame();
    }
    std::string Content() {
        std::ostringstream all;
        // The result is empty if the file is missing, as nothing can be read from the stream.
        all << std::ifstream(file).rdbuf();
        return all.str();
    }
};

namespace {
// Notes each event in a list that belongs to the test, which must therefore outlive the events.
struct Listener : Component {
    Texts* seen;
    bool destroyOnPause = false;

    void OnApplicationFocus(bool gained) override { seen->push_back(gained ? "focus" : "no focus"); }

    void OnApplicationPause(bool) override {
        seen->push_back("pause");
        // This destroys the listener itself while its method runs, so nothing after it may use a
        // member. The exception then shows that the sender copes with both at once.
        if (destroyOnPause) DestroyNow(Ptr(object->Parent()));
        throw std::runtime_error("bad pause");
    }

    void OnApplicationQuit() override { seen->push_back("quit"); }

    void OnLowMemory() override { seen->push_back("low memory"); }
};
}

TEST_F(ApplicationTest, SystemEventsReachActiveComponentsAndThenTheStreams) {
    Texts seen;
    auto parent = SceneObject::Create("parent");
    for (int i = 0; i < 3; ++i) SceneObject::Create("o", parent)->Add<Listener>([&](auto& l) { l.seen = &seen; });
    // An inactive object gets no events, which is why two entries follow from three listeners.
    parent->Children()[2]->SetActive(false);
    Application::FocusChanges().Subscribe(nullptr, [&](bool on) { seen.push_back(on ? "stream on" : "stream off"); });
    Application::NotifyFocus(false);
    EXPECT_EQ(seen, (Texts{"no focus", "no focus", "stream off"}));
    seen.clear();
    Application::NotifyLowMemory();
    parent->Children()[0]->Get<Listener>()->destroyOnPause = true;
    Application::NotifyPause(true); // the first listener also destroys the second
    Application::NotifyEnding();
    // The pause appears once because the second listener is gone before its turn, and no quit
    // follows because no listener is left. The exception has become one logged error.
    EXPECT_EQ(seen, (Texts{"low memory", "low memory", "pause"}));
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(Application::Quitting());
}

TEST_F(ApplicationTest, LogSubscribersReceiveEveryLine) {
    Texts seen;
    // The subscriber misbehaves in two ways: it logs while it receives a line, and it throws.
    // Neither may end its subscription or add a line to what it sees.
    Log::Lines().Subscribe(nullptr, [&](const LogLine& l) {
        seen.push_back(Name(l.type) + " " + l.where + "|" + l.text);
        Log::Info("told"); // isn't sent back to this subscriber
        if (l.text == "second") throw std::runtime_error("full");
    });
    Log::Info("first");
    Log::Warning("second");
    // Guard catches the exception of the null pointer and logs it, with its first argument as the
    // place.
    Guard("callback", [] { Ptr<SceneObject>()->SetActive(true); });
    std::thread([] { Log::Error("from afar"); }).join();
    // The line from the other thread may need a frame to arrive, so the lines are counted after
    // it.
    RunFrames(1);
    ASSERT_EQ(seen.size(), 4u);
    EXPECT_EQ(seen[1], "Warning |second");
    // Compares just the beginning, up to the space after "reference"; the rest of the text is left
    // open.
    EXPECT_EQ(seen[2].substr(0, 34), "Exception callback|null reference ");
    EXPECT_EQ(seen[3], "Error |from afar");
    EXPECT_EQ(TakeErrors().size(), 3u);
}

TEST_F(ApplicationTest, OnlyWebAddressesAreOpened) {
    const Texts good = {"https://example.com/a", "HTTP://example.com"};
    for (auto& url : good) Application::OpenURL(url);
    // Local files, other schemes, options and plain paths must not reach the desktop's opener.
    // Each refused one is logged, the empty one too, which makes five errors.
    for (auto bad : {"", "FILE:///etc/passwd", "smb://host/share", "--help", "/bin/sh"}) Application::OpenURL(bad);
    EXPECT_EQ(openedUrls, good);
    EXPECT_EQ(TakeErrors().size(), 5u);
}

TEST_F(ApplicationTest, AnOpenedPictureKeepsNoneOfTheGamesConnections) {
    // PATH is copied, because the pointer from getenv may no longer be valid after setenv.
    const std::string folder = Application::DataFolder(), viewer = folder + "/xdg-open", path = std::getenv("PATH");
    // The script takes the place of the desktop's opener. It lives for two seconds so that it
    // still runs during the check, and names sleep by its full path because PATH leads only to
    // this folder.
    std::ofstream(viewer) << "#!/bin/sh\nexec /bin/sleep 2";
    std::filesystem::permissions(viewer, std::filesystem::perms::owner_all);
    setenv("PATH", folder.c_str(), 1);
    // Without a replacement for the browser, the real way of starting a program is used.
    Application::browser = nullptr;
    int ends[2];
    // The pipe is made without O_CLOEXEC, so a started program would inherit both ends unless they
    // are closed for it. O_NONBLOCK keeps the read below from waiting.
    ASSERT_EQ(pipe2(ends, O_NONBLOCK), 0);
    Application::OpenFile("/town.png");
    setenv("PATH", path.c_str(), 1);
    close(ends[1]);
    char none;
    // With the test's own writing end closed, read returns 0 if no process holds another one. If
    // the viewer had inherited it, the result would be -1.
    EXPECT_EQ(read(ends[0], &none, 1), 0) << "the viewer still has the other end";
    close(ends[0]);
}

TEST_F(ApplicationTest, PreferencesOutlastTheProgram) {
    // Contains the characters that separate fields and lines in the file, the backslash, and a
    // byte that isn't valid UTF-8. It serves as both key and value, so both must be escaped.
    std::string odd = "tab\tline\nback\\slash = \xff";
    Preferences::SetInt("number", -7);
    Preferences::SetFloat("part", 0.1f);
    Preferences::SetText(odd, odd);
    Preferences::SetText("gone", "x");
    Preferences::Delete("gone");
    // Save isn't called here; the values must reach the file without it.
    Application::NotifyPause(true);
    Restart();
    EXPECT_EQ(Preferences::GetInt("number"), -7);
    // Compared exactly, so the number must be written with enough digits to be read back
    // unchanged.
    EXPECT_EQ(Preferences::GetFloat("part"), 0.1f);
    EXPECT_EQ(Preferences::GetText(odd), odd);
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetText("number", "none"), "none"); // the stored value has a different type
    Preferences::DeleteAll();
    EXPECT_TRUE(Preferences::Save());
    Restart();
    EXPECT_FALSE(Preferences::Has("number"));
}

TEST_F(ApplicationTest, InvalidPreferencesAreReportedAndBackedUp) {
    std::ofstream(file) << "int\ta\t1\nint\tb\tmany\nnonsense\ntext\tc\tfine\n";
    std::string before = Content();
    // The first access loads the file. 1 from a and the four letters of "fine" make 5, so valid
    // lines around the invalid ones are kept.
    EXPECT_EQ(Preferences::GetInt("a") + int(Preferences::GetText("c").size()), 5);
    EXPECT_EQ(TakeErrors(), (Texts{file + ":2: ignored, because it isn't a preference",
                                file + ":3: ignored, because it isn't a preference"}));
    Preferences::SetInt("a", 2);
    EXPECT_TRUE(Preferences::Save());
    // Saving drops the invalid lines, so the file as it was must remain in the backup checked
    // below.
    EXPECT_EQ(Content(), "int\ta\t2\ntext\tc\tfine\n");
    file += ".broken";
    EXPECT_EQ(Content(), before);
}

TEST_F(ApplicationTest, AFailedSaveIsReportedAndCanBeRepeated) {
    std::string folder = Application::DataFolder();
    std::filesystem::remove(folder);
    // A file with the folder's name makes every path below it fail, even for a user with all
    // rights.
    std::ofstream(folder) << "in the way";
    Preferences::SetInt("a", 1);
    EXPECT_FALSE(Preferences::Save());
    EXPECT_EQ(TakeErrors(), Texts{"cannot write " + file + ": Not a directory"});
    std::filesystem::remove(folder);
    // The failed attempt must not mark the change as saved. This one also has to create the folder
    // again.
    EXPECT_TRUE(Preferences::Save());
    EXPECT_EQ(Content(), "int\ta\t1\n");
}

TEST_F(ApplicationTest, KilledWritersLeaveACompleteFileAndNoOthers) {
    // Each content is a single repeated letter, so a mixed or shortened file equals neither of
    // them.
    std::string whole[] = {std::string(20'000, 'a'), std::string(20'000, 'b')};
    WriteFile(file, whole[0]);
    auto check = [&] {
        std::string found = Content();
        ASSERT_TRUE(found == whole[0] || found == whole[1]) << found.size();
    };
    // Returns the writer's process ID to the test. The child itself never returns: it writes both
    // contents in turn until it is killed, and if a write fails, it exits with 1, which the check
    // of its status notices.
    auto beginToWrite = [&] {
        int child = ::fork();
        if (child) return child;
        try {
            for (int i = 0;; ++i) WriteFile(file, whole[i % 2]);
        } catch (...) {
            _exit(1);
        }
    };
#ifdef __SANITIZE_ADDRESS__
    constexpr int rounds = 3; // with this sanitizer, a process takes half a second to start
#else
    constexpr int rounds = 25;
#endif
    for (int round = 0; round < rounds; ++round) {
        int writers[] = {beginToWrite(), beginToWrite()}, status = 0;
        for (int i = 0; i < 20; ++i) check();
        for (int writer : writers) {
            ::kill(writer, SIGKILL);
            ::waitpid(writer, &status, 0);
            EXPECT_TRUE(WIFSIGNALED(status)) << "the other writer has made it fail";
        }
        check();
        // Killed writers can leave their unfinished files behind. This later write has to remove
        // them, as the next line expects the preferences alone.
        WriteFile(file, whole[0]);
        ASSERT_EQ(FilesBelow(Application::DataFolder()), Texts{"preferences.txt"});
    }
}

TEST_F(ApplicationTest, PersistentFilesAreInThePlayersHomeFolder) {
    const std::string own = Application::DataFolder(), accountsHome = getpwuid(getuid())->pw_dir;
    // Finds the folder for the given variables, where nullopt means unset. The result is copied
    // before the test's own folder is set again.
    auto folderWith = [&](std::optional<std::string> home, std::optional<std::string> data) {
        EnvironmentVariable first("HOME", home), second("XDG_DATA_HOME", data);
        Application::SetDataFolder();
        std::string found = Application::DataFolder();
        Application::SetDataFolder(own); // this folder is deleted with the test
        return found;
    };
    EXPECT_EQ(folderWith("/home/rosa", std::nullopt), "/home/rosa/.local/share/town-and-farm");
    EXPECT_EQ(folderWith("/home/rosa", "/data"), "/data/town-and-farm");
    // A relative XDG_DATA_HOME is ignored, as the XDG standard demands. Without HOME, the
    // account's entry in the user database decides.
    EXPECT_EQ(folderWith("/home/rosa", "data"), "/home/rosa/.local/share/town-and-farm");
    EXPECT_EQ(folderWith(std::nullopt, std::nullopt), accountsHome + "/.local/share/town-and-farm");
}

TEST_F(ApplicationTest, PicturesAreSavedInTheDesktopsPicturesFolder) {
    const std::string home = Application::DataFolder();
    // An empty setting makes the program look for the folder itself.
    Application::picturesFolder.clear();
    EnvironmentVariable first("HOME", home), second("XDG_CONFIG_HOME", std::nullopt);
    EXPECT_EQ(Application::PicturesFolder(), home + "/Pictures");
    std::pair<const char*, std::string> cases[] = {
        {"XDG_PICTURES_DIR=\"$HOME/Bilder\"", home + "/Bilder"},
        {"XDG_MUSIC_DIR=\"/m\"\n XDG_PICTURES_DIR=\"/media/my photos\" ", "/media/my photos"},
        {"#XDG_PICTURES_DIR=\"/old\"\nXDG_PICTURES_DIR=\"relative\"", home + "/Pictures"},
    };
    // The settings are replaced in each round, so the folder must be looked up anew on each call.
    // The last case ignores the comment as well as the relative path and falls back to Pictures.
    for (auto& [settings, folder] : cases) {
        WriteFile(home + "/.config/user-dirs.dirs", settings);
        EXPECT_EQ(Application::PicturesFolder(), folder) << settings;
    }
}
