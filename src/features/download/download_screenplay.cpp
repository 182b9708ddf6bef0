#include "features/download/download_screenplay.h"
#include "engine/assets/assets.h"
#include "features/download/download_figure.h"
#include "features/download/download_screen.h"
#include <sstream>
#include <stdexcept>

namespace {
struct Act {
    char who; // L or R
    std::string does, what;
};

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
    static std::vector<Act> ReadStep(const std::string& line) {
        std::vector<Act> step;
        std::istringstream acts(line);
        for (std::string act; std::getline(acts, act, ';');) {
            std::istringstream words(act);
            words >> step.emplace_back().who >> step.back().does >> step.back().what;
        }
        return step;
    }
};

PerGame<Screenplay> screenplay;

template<class E> E Read(const std::string& name) {
    E value{};
    return Parse(name, value) ? value : throw std::runtime_error("the screenplay knows no " + name);
}

void Look(Ptr<DownloadFigure> figure, const std::string& what) { // Cheer/Smile/None
    size_t first = what.find('/'), second = what.find('/', first + 1);
    figure->Change(Read<FigurePoses>(what.substr(0, first)),
        Read<FigureFaces>(what.substr(first + 1, second - first - 1)), Read<FigureMouths>(what.substr(second + 1)));
}

void Do(Ptr<DownloadScreen> ds, const Act& act) {
    bool isLeft = act.who == 'L';
    Ptr<DownloadFigure> figure = isLeft ? ds->left : ds->right;
    if (act.does == "opens")
        figure->DialogAppear();
    else if (act.does == "closes")
        figure->DialogDisappear();
    else if (act.does == "looks")
        Look(figure, act.what);
    else if (act.does == "shows")
        figure->PlayFX(Read<FigureFXs>(act.what), 0);
    else if (act.does == "says")
        ds->Talk(figure, (isLeft ? "S1_Wis_Reception_" : "S1_Laura_Reception_") + act.what);
    else
        throw std::runtime_error("nobody in the screenplay can " + act.does);
}
}

Routine DownloadScreenplay::Scene(Ptr<DownloadScreen> ds, int number) {
    auto scene = screenplay->scenes.at(size_t(number - 1));
    ds->FadeInBackground(scene.background);
    YIELD(WaitForSeconds(2));
    for (auto& figure : {ds->left, ds->right}) figure->Set(FigurePoses::Base, FigureFaces::None);
    ds->AppearFigures();
    YIELD(WaitForSeconds(0.5f));
    for (size_t i = 0; i < scene.steps.size(); ++i) {
        bool talks = false;
        for (auto& act : scene.steps[i]) {
            Do(ds, act);
            talks |= act.does == "says";
        }
        if (talks)
            while (!ds->IsRead()) YIELD();
        else
            YIELD(WaitForSeconds(0.5f));
    }
    ds->DisappearAll();
    YIELD(WaitForSeconds(1));
    ds->FadeOutBackground();
    YIELD(WaitForSeconds(2));
}
