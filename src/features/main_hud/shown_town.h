#pragma once

// Whose town is on screen: the HUD has a view for each.
enum class ShownTown { None, Own, Npc, Resident }; // None: between two towns
ShownTown GetShownTown();
