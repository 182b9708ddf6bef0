#pragma once

// Whose town is shown: the HUD has a view for each kind.
enum class ShownTown { None, Own, Npc, Resident }; // None: the player is between two towns
ShownTown GetShownTownKind();
