#pragma once
#include "world/decorations/artifact_manager.h"
#include "world/decorations/field_deco_controller.h"

// The decorations of the area on screen, without floors, fences and waterways: FloorTileManager has those.
class FieldDecoManager final : public ManagerBase<FieldDecoManager, ArtifactManager<FieldDecoController>> {};
