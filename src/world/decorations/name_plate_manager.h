#pragma once
#include "state/town/name_plate_data.h"
#include "world/decorations/artifact_manager.h"
#include "world/decorations/name_plate_controller.h"

// The name plates of the area on screen.
class NamePlateManager final : public ManagerBase<NamePlateManager, ArtifactManager<NamePlateController>> {};
