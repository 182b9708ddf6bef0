#pragma once
#include "world/decorations/artifact_manager.h"
#include "world/decorations/field_deco_controller.h"

// The decorations of the area on screen, except floors, fences and waterways, which belong to the FloorTileManager.
class FieldDecoManager final : public ManagerBase<FieldDecoManager, ArtifactManager<FieldDecoController>> {};
