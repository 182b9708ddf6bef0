#pragma once
#include "engine/object/component.h"

// The mark that asks a visitor to water a crop or a tree, on its template beside a UIPropTweenShowHide. It keeps out of
// the bird's-eye view and of pictures.
class HelpCue final : public Component {
public:
    // A hidden one, of that template.
    static Ptr<HelpCue> Create(const std::string& templateName, Ptr<SceneObject> parent, Vec3 position);

    void SetWanted(bool isWanted);
    void SetFrozen(bool isFrozen); // meanwhile it stays as it is
    void Remove() { Destroy(object); }

    void Start() override;

private:
    void UpdateVisibility();

    bool wanted = false, frozen = false;
};
