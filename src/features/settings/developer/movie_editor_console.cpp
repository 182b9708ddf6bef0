/*
 * One grid shows either the names of the movies or the steps of the loaded one. A tap on a name
 * goes from the row through its parent console to LoadAssetMovie, which copies the steps into
 * `movies`. The buttons on a step's row pass the row's index back; the console edits `movies` and
 * fills the grid again, which gives the rows their new indexes. The manager creates the console's
 * object on demand and destroys it on closing.
 */
#include "features/settings/developer/movie_editor_console.h"
#include "core/assets/asset_bundle_loader.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "ui/framework/widget_manager.h"

COMPONENT(MovieEditorConsole, Component, (), (OnClickLoadFiles, OnClickNewMovie, OnClickClose))
COMPONENT(MovieEditorSlot, Component, (), (OnClickSlot, OnClickRemove, OnClickClone))

void MovieEditorConsole::Start() {
    Component::Start();
    OnClickLoadFiles();
}

void MovieEditorConsole::OnClickLoadFiles() {
    if (!ResourceHelper::GetAssetBundleLoader()->IsAssetBundleLoaded()) return; // samples of screens load no bundles
    std::vector<std::string> names;
    // The names are those of the root objects. LoadAssetMovie builds the asset's path from them,
    // so the two must match.
    for (auto& file : ResourceHelper::LoadAll(E_BUNDLE_TYPE::GameData, "Movie", Template::Kind))
        if (auto movie = As<Template>(file)) names.push_back(movie->root.name);
    list->Fill(names, [](Ptr<SceneObject> row, auto& name) { row->Get<MovieEditorSlot>()->ShowFile(name); });
}

void MovieEditorConsole::LoadAssetMovie(const std::string& movieName) {
    auto movie = ResourceHelper::Load<Template>(E_BUNDLE_TYPE::GameData, -1, "Movie/" + movieName);
    // Returning before the clear() keeps the current list if the movie can't be loaded.
    if (!movie) return;
    movies.clear();
    for (auto& step : PrototypeOf(movie)->GetAllInChildren<MovieStep>()) {
        movies.push_back(*step);
        // The position comes from the step's scene object and replaces the one in the copied
        // setting.
        movies.back().position = step->object->position;
    }
    UpdateMovieGrid();
}

void MovieEditorConsole::UpdateMovieGrid() {
    std::vector<size_t> steps;
    for (size_t step = 0; step < movies.size(); ++step) steps.push_back(step);
    // The rows get indexes instead of settings because RemoveSlot and CloneSlot need to know which
    // step is meant.
    list->Fill(steps,
        [SELF](Ptr<SceneObject> row, size_t step) { row->Get<MovieEditorSlot>()->ShowStep(step, movies.at(step)); });
}

void MovieEditorConsole::RemoveSlot(size_t step) {
    // The index can be out of date: OnClickNewMovie empties `movies` while the rows of the old
    // steps are still on the screen.
    if (step >= movies.size()) return;
    movies.erase(movies.begin() + ptrdiff_t(step));
    UpdateMovieGrid();
}

void MovieEditorConsole::CloneSlot(size_t step) {
    if (step >= movies.size()) return;
    auto copy = movies[step];
    // The copy goes right behind its original: cloning step 1 of 0 to 2 makes the copy step 2, and
    // the old step 2 becomes step 3.
    movies.insert(movies.begin() + ptrdiff_t(step) + 1, copy);
    UpdateMovieGrid();
}

void MovieEditorConsole::OnClickClose() { MovieEditorConsoleManager::Instance().Close(); }

// Returns the action's name on one line and the parameters it uses on the next. For example,
// Npc_MoveTo with npcRefID 7 gives "Npc MoveTo", then " npc:7 pos:(1.5, 0.0, 2.0)".
std::string MovieEditorConsole::GetMovieString(const MovieSetting& movie) {
    std::string text = Name(movie.action);
    std::ranges::replace(text, '_', ' ');
    std::string npc = Format(" npc:{0}", movie.npcRefID), value = " value:" + movie.value;
    std::string position =
        Format(" pos:({0:F1}, {1:F1}, {2:F1})", movie.position.x, movie.position.y, movie.position.z);
    text += "\n";
    switch (movie.action) {
        using enum E_MOVIE_ACTION;
    case Player_MoveTo:
    case Player_SetPosition: return text + position;
    case Npc_MoveTo:
    case Npc_SetPosition: return text + npc + position;
    case Npc_Train:
    case Npc_Disappear:
    case Camera_Npc:
    case Npc_LookCamera: return text + npc;
    case ShopOpen:
    case Effect_Load:
    case Effect_Unload: return text + value;
    case Npc_Anim:
    case Npc_Enter_Building: return text + npc + value;
    default: return text;
    }
}

// ---- a row

void MovieEditorSlot::ShowFile(const std::string& filename) {
    file = text->text = filename;
    // `step` isn't set for a movie's name, so the buttons that use it must be hidden.
    buttons->SetActive(false);
}

void MovieEditorSlot::ShowStep(size_t number, const MovieSetting& setting) {
    // The same row may have shown a movie's name before. If that stayed, a tap on the step would
    // load the movie.
    file.clear();
    step = number;
    text->text = MovieEditorConsole::GetMovieString(setting);
    buttons->SetActive(true);
}

void MovieEditorSlot::OnClickSlot() {
    // Loading fills the list again, which can clear this row's `file`. The copy keeps the argument
    // intact during the call.
    if (!file.empty()) Console()->LoadAssetMovie(std::string(file));
}

// ---- the screen

void MovieEditorConsoleManager::Open() {
    if (!consoleUI) consoleUI = WidgetManager::Instance().Spawn("MovieEditorConsole");
    consoleUI->SetActive(true);
}

void MovieEditorConsoleManager::Close() {
    if (consoleUI) Destroy(consoleUI);
    // Without this, IsOpened and GetConsole would use the destroyed object, and Open wouldn't
    // spawn a new one.
    consoleUI = nullptr;
    reqExit = false;
}
