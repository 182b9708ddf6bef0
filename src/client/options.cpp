#include "client/options.h"
#include "core/locale/locale.h"
#include "engine/object/parse.h"
#include <cstdio>
#include <stdexcept>

const char* const Options::Help = R"(The client:
  --language CODE     of the texts: en or zh_s. One that the player has saved takes precedence
  --size WxH          of the picture, 1280x720 when not given
  --data DIR          where the game keeps settings, logs and downloads
  --entry-meta URL    the first address to ask for the game's servers, in place of EntryMetaUrl in deployment.ini
  --visit TOWN        after the login, takes the train to the town with this id
  --until login       goes into the town by itself, prints each step with its time, and ends. Status 2: the login failed
  --frames N          ends after N frames, each a 60th of a second of the game's time
  --headless          draws without a window; ends after 60 frames unless told otherwise
  --screenshot FILE   saves the last picture as PNG
  --template NAME     shows the sample of this name, or else the template alone, with a sample player
  --samples           prints the names of all samples
  --scene NAME        begins in this scene, with a sample player
  --map N             shows that town's map with nothing built on it; -N: as a newcomer sees it
For the last picture of a town:
  --sky STATE         of assets/presets/Sky.txt, as Outdoor_RainyNight
  --camera STATE      of assets/presets/Camera.txt, as BirdsEye
  --look X,Z,ZOOM,YAW where the camera looks; the last two may be left out
)";

static void Expect(bool isRight, const char* example) {
    if (!isRight) throw std::runtime_error(std::string("invalid value; an example: ") + example);
}

Options::Options(int argc, char** argv) {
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
    if (headless && !frames && !untilLogin) frames = 60; // enough for popups to open
}

void Options::Set(const std::string& name, const std::string& value) {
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
        throw std::runtime_error("unknown option " + name + "\n" + Help);
    if (value.empty()) throw std::runtime_error(name + " needs a value");
}
