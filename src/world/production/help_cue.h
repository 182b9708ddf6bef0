#pragma once
#include "engine/object/component.h"

// The mark that asks a visitor to water a crop or tree. Its template must also have a UIPropTweenShowHide.
class HelpCue final : public Component {
public:
    // Creates a hidden mark from this template.
    static Ptr<HelpCue> Create(const std::string& templateName, Ptr<SceneObject> parent, Vec3 position);

    void SetWanted(bool isWanted) { wanted = isWanted; }
    void SetFrozen(bool isFrozen) { frozen = isFrozen; } // while frozen, the mark stays as it is
    void Remove() { Destroy(object); }

    void Update() override;

private:
    bool wanted = false, frozen = false;
};
