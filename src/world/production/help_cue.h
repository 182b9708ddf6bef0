#pragma once
#include "engine/object/component.h"

// The mark that asks a visitor to water a crop or a tree, on its template beside a UIPropTweenShowHide.
class HelpCue final : public Component {
public:
    // A hidden one, of that template.
    static Ptr<HelpCue> Create(const std::string& templateName, Ptr<SceneObject> parent, Vec3 position);

    void SetWanted(bool isWanted) { wanted = isWanted; }
    void SetFrozen(bool isFrozen) { frozen = isFrozen; } // meanwhile it stays as it is
    void Remove() { Destroy(object); }

    void Update() override;

private:
    bool wanted = false, frozen = false;
};
