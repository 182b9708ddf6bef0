#pragma once
#include "characters/movies/movie_controller.h"
#include "core/game/manager_base.h"
#include "engine/ui/controls.h"
#include "ui/framework/lists/recycling_grid.h"

// Lists the cutscenes in the game's data, or the steps of one. A developer can duplicate and remove steps, but nothing
// is saved.
class MovieEditorConsole final : public Component {
public:
    void OnClickLoadFiles();
    void OnClickNewMovie() { movies.clear(); } // doesn't redraw the list
    void LoadAssetMovie(const std::string& movieName);
    void UpdateMovieGrid();
    void RemoveSlot(size_t step);
    void CloneSlot(size_t step);
    void OnClickClose();

    static std::string GetMovieString(const MovieSetting& movie);
    void Start() override;

private:
    std::vector<MovieSetting> movies;
    Child<RecyclingGrid> list{"Child/List"};
};

// A row in the MovieEditorConsole: a cutscene, or a step of one.
class MovieEditorSlot final : public Component {
public:
    void ShowFile(const std::string& filename);
    void ShowStep(size_t number, const MovieSetting& step);
    void OnClickSlot();
    void OnClickRemove() { Console()->RemoveSlot(step); }
    void OnClickClone() { Console()->CloneSlot(step); }

private:
    Ptr<MovieEditorConsole> Console() const { return object->GetInParents<MovieEditorConsole>(); }
    std::string file; // empty: the row shows a step
    size_t step = 0;
    Child<TextLabel> text{"Text"};
    Child<SceneObject> buttons{"Buttons"};
};

// Opens and closes the MovieEditorConsole.
class MovieEditorConsoleManager final : public ManagerBase<MovieEditorConsoleManager> {
public:
    void Open();
    bool IsOpened() const { return consoleUI && consoleUI->ActiveSelf(); }
    void Close();
    Ptr<MovieEditorConsole> GetConsole() const { return consoleUI ? consoleUI->Get<MovieEditorConsole>() : nullptr; }
    void Exit() { reqExit = true; } // only sets HasToExit
    bool HasToExit() const { return reqExit; }

private:
    Ptr<SceneObject> consoleUI;
    bool reqExit = false;
};
