/*
 * Turns the command line into the fields of an Options object. The constructor walks the arguments
 * once, handles the switches that stand alone itself, and passes the others to Set together with
 * the argument after them. Set converts and checks the value. A wrong value, a missing value or an
 * unknown name throws std::runtime_error, so no half-filled object reaches the caller.
 */
#include "client/options.h"
#include "core/locale/locale.h"
#include "engine/object/parse.h"
#include <cstdio>
#include <stdexcept>

// Set's message for an unknown option sends the player here, so an option added to the constructor
// or to Set needs an entry in this text too.
const char* const Options::Help = R"(The client:
  --language CODE     the language: en or zh_s. If the player has chosen one in the settings, that takes precedence
  --size WxH          the size of the window; 1280x720 by default
  --data DIR          the folder for settings, logs and downloads
  --entry-meta URL    the address that names the game's servers, instead of EntryMetaUrl in deployment.ini
  --visit TOWN        after the login, takes the train to the town with this ID
  --until login       enters the town without any input, prints each step with its time, and exits. Exit status 2 means
                      that the login failed
  --frames N          exits after N frames, each a 60th of a second of game time
  --headless          draws without a window, and exits after 60 frames by default
  --screenshot FILE   saves the last frame as a PNG file
  --template NAME     shows the sample with this name or, if there is none, the template, with a sample player
  --samples           prints the names of all samples
  --scene NAME        starts in this scene, with a sample player
  --map N             shows the map of town N with nothing built on it. -N shows it as a new player sees it
To choose the view of a town in the last frame:
  --sky STATE         a state in assets/presets/Sky.txt, such as Outdoor_RainyNight
  --camera STATE      a state in assets/presets/Camera.txt, such as BirdsEye
  --look X,Z,ZOOM,YAW where the camera looks; ZOOM and YAW may be left out
)";

// The example becomes part of the message, as in "invalid value; an example: --map 1".
static void Expect(bool isRight, const char* example) {
    if (!isRight) throw std::runtime_error(std::string("invalid value; an example: ") + example);
}

Options::Options(int argc, char** argv) {
    // Starts at 1 because argv[0] is the program. The argument after a name is taken as its value
    // even if it starts with a dash, which is what lets "--map -5" work. A name at the very end
    // gets an empty value, which Set rejects.
    for (int i = 1; i < argc; ++i) {
        std::string name = argv[i];
        if (name == "--headless")
            headless = true;
        else if (name == "--samples")
            listsSamples = true;
        else if (name == "--help" || name == "-h")
            help = true;
        else
            Set(name, i + 1 < argc ? argv[++i] : "");
    }
    // Without a window nobody can close the program, so it needs a limit. An explicit --frames
    // wins, and --until login brings its own end.
    if (headless && !frames && !untilLogin) frames = 60; // gives popups time to open
}

void Options::Set(const std::string& name, const std::string& value) {
    // Limits either side of the window: 8192x1 is accepted, 8193x1 is not. "1280" alone fails as
    // well, because sscanf then fills one number instead of two.
    constexpr int largestSide = 8192;
    if (name == "--scene")
        scene = value;
    else if (name == "--template")
        shown = value;
    else if (name == "--screenshot")
        screenshot = value;
    else if (name == "--sky")
        sky = value;
    else if (name == "--camera")
        camera = value;
    else if (name == "--look")
        look = value;
    else if (name == "--map")
        Expect(Parse(value, map) && map != 0, "--map 1");
    else if (name == "--visit")
        Expect(Parse(value, visitedTown), "--visit 10001");
    else if (name == "--data")
        dataFolder = value;
    else if (name == "--entry-meta")
        entryMeta = value;
    else if (name == "--until") {
        Expect(value == "login", "--until login");
        untilLogin = true;
    } else if (name == "--frames")
        Expect(Parse(value, frames) && frames > 0, "--frames 60");
    else if (name == "--language")
        Expect(Parse(value, language) && Locale::IsSupportedLanguage(language), "--language en");
    else if (name == "--size")
        Expect(std::sscanf(value.c_str(), "%dx%d", &width, &height) == 2 && std::min(width, height) > 0 &&
                   std::max(width, height) <= largestSide,
            "--size 1280x720");
    else
        throw std::runtime_error("unknown option " + name + "; --help lists them all");
    // Comes after the chain so that an unknown name gets its own message first. It mainly serves
    // the options stored as plain text, which would otherwise accept an empty value.
    if (value.empty()) throw std::runtime_error(name + " needs a value");
}
