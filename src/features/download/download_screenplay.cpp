/*
 * Reads the story from a text asset and acts it out on the DownloadScreen. The script is parsed
 * into scenes, each a background and a list of steps, and a step is a list of acts that start
 * together. Play runs one scene from fade-in to fade-out and waits for PlayStep after each step,
 * which in turn waits until the spoken line has been shown long enough. Unknown names or actions
 * throw when their act is reached, not when the script is read.
 */
#include "features/download/download_screenplay.h"
#include "engine/assets/assets.h"
#include "engine/object/component_type.h"
#include "features/download/download_screen.h"
#include <sstream>
#include <stdexcept>

COMPONENT(DownloadScreenplay, Component)

namespace {
struct Act {
    char who; // L or R
    std::string does, what;
};

// The parsed script. Empty lines and lines starting with # are skipped, "scene " begins a scene
// with the rest of the line as its background, and any other line is a step of the latest scene.
// So a scene line has to come before the first step.
struct Screenplay final : Obj {
    struct Scene {
        std::string background;
        std::vector<std::vector<Act>> steps;
    };
    std::vector<Scene> scenes;

    Screenplay() {
        std::istringstream lines(Assets::BuiltIn()->Load<TextAsset>("screenplays/Download")->text);
        for (std::string line; std::getline(lines, line);) {
            if (line.empty() || line[0] == '#') continue;
            if (line.starts_with("scene "))
                scenes.push_back({line.substr(6), {}});
            else
                scenes.back().steps.push_back(ReadStep(line));
        }
    }
    // Splits a line at the semicolons: "L opens; L says 3" gives two acts, and the first has an
    // empty `what`. Spaces around the words don't matter.
    static std::vector<Act> ReadStep(const std::string& line) {
        std::vector<Act> step;
        std::istringstream acts(line);
        for (std::string act; std::getline(acts, act, ';');) {
            std::istringstream words(act);
            // The chain runs from left to right, so emplace_back adds the act before back() refers
            // to it.
            words >> step.emplace_back().who >> step.back().does >> step.back().what;
        }
        return step;
    }
};

PerGame<Screenplay> screenplay;

template<class E> E Read(const std::string& name) {
    E value{};
    return Parse(name, value) ? value : throw std::runtime_error("the screenplay contains an unknown name: " + name);
}

void Look(DownloadScreen& ds, bool isLeft, const std::string& what) { // `what`: pose/face/mouth, like Cheer/Smile/None
    // In Cheer/Smile/None the slashes are at 5 and 11, so the parts start at 0, 6 and 12.
    size_t first = what.find('/'), second = what.find('/', first + 1);
    auto pose = Read<FigurePoses>(what.substr(0, first));
    auto face = Read<FigureFaces>(what.substr(first + 1, second - first - 1));
    auto mouth = Read<FigureMouths>(what.substr(second + 1));
    isLeft ? ds.LFigureChange(pose, face, mouth) : ds.RFigureChange(pose, face, mouth);
}

// Carries out one act at once, without waiting. For example, "L says 3" makes the left figure say
// the text S1_Wis_Reception_3.
void Do(DownloadScreen& ds, const Act& act) {
    bool isLeft = act.who == 'L';
    if (act.does == "opens")
        isLeft ? ds.LDialogAppear() : ds.RDialogAppear();
    else if (act.does == "closes")
        isLeft ? ds.LDialogDisappear() : ds.RDialogDisappear();
    else if (act.does == "looks")
        Look(ds, isLeft, act.what);
    else if (act.does == "shows")
        isLeft ? ds.LFigureFX(Read<FigureFXs>(act.what), 0) : ds.RFigureFX(Read<FigureFXs>(act.what), 0);
    else if (act.does == "says")
        isLeft ? ds.LFigureTalk("S1_Wis_Reception_" + act.what) : ds.RFigureTalk("S1_Laura_Reception_" + act.what);
    else
        throw std::runtime_error("the screenplay contains an unknown action: " + act.does);
}

// Starts all actions of the step. Then gives the player time to read its line or, if it has none, waits for a moment.
Routine PlayStep(Ptr<DownloadScreen> ds, std::vector<Act> step) {
    for (auto& act : step) Do(*ds, act);
    // If a step has several lines, the first one found decides which figure is asked.
    auto line = std::ranges::find(step, "says", &Act::does);
    if (line == step.end())
        YIELD(WaitForSeconds(0.5f));
    else
        while (!(line->who == 'L' ? ds->LDialogIsRead() : ds->RDialogIsRead())) YIELD();
}
}

Routine DownloadScreenplay::Play(int number) {
    auto ds = Get<DownloadScreen>();
    // Scenes are numbered from 1, and a number without a scene throws. The routine keeps its own
    // copy of the scene while it waits.
    auto scene = screenplay->scenes.at(size_t(number - 1));
    ds->FadeInBackground(scene.background);
    YIELD(WaitForSeconds(2));
    ds->LFigureSet(FigurePoses::Base, FigureFaces::None);
    ds->RFigureSet(FigurePoses::Base, FigureFaces::None);
    ds->AppearFigures();
    YIELD(WaitForSeconds(0.5f));
    // Each step has to finish before the next starts; otherwise a new line would replace one that
    // is still being read.
    for (auto& step : scene.steps) YIELD(PlayStep(ds, step));
    ds->DisappearAll();
    YIELD(WaitForSeconds(1));
    ds->FadeOutBackground();
    YIELD(WaitForSeconds(2));
}
