#pragma once

// Whose town the player is in. The HUD has a different view for each kind.
enum class ShownTown { None, Own, Npc, Resident }; // None: the player is between two towns
ShownTown GetShownTownKind();
