// The game's managers, each with the scenes where it is active. They are woken, started and updated in this order, and
// unloaded in reverse order.
#include "app/game_main.h"
#include "characters/agents/agent_manager.h"
#include "characters/dialogs/dialog_manager.h"
#include "characters/dialogs/perception_manager.h"
#include "characters/dialogs/trigger_manager.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/audio/sound_manager.h"
#include "core/events/timer_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_manager.h"
#include "core/jobs/sys_job_manager.h"
#include "core/resources/resource_manager.h"
#include "features/quests/quest_manager.h"
#include "features/rewards/asset_changeset_manager.h"
#include "features/tutorials/cutscene_manager.h"
#include "net/network_manager.h"
#include "platform/eventlog/event_log_manager.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_job_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/facility_manager.h"
#include "world/creatures/animal_manager.h"
#include "world/creatures/creature_manager.h"
#include "world/decorations/field_deco_manager.h"
#include "world/decorations/floor_tile_manager.h"
#include "world/decorations/name_plate_manager.h"
#include "world/effects/prop_fx_manager.h"
#include "world/effects/tip_icon_manager.h"
#include "world/environment/sky_manager.h"
#include "world/fish/aqua_fish_manager.h"
#include "world/fish/fish_manager.h"
#include "world/fish/wild_fish_manager.h"
#include "world/grid/grid_system.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/interior_manager.h"
#include "world/lemur_game/lemur_game_manager.h"
#include "world/pickups/flower_manager.h"
#include "world/pickups/letter_manager.h"
#include "world/pickups/shellfish_manager.h"
#include "world/pickups/treasure_box_manager.h"
#include "world/production/factories/factory_manager.h"
#include "world/production/factories/specialty_maker_manager.h"
#include "world/production/farms/farm_manager.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/ranch_manager.h"
#include "world/production/trees/tree_manager.h"
#include "world/sites/site_manager.h"

// The instance is fetched inside the lambda, so Guard covers that as well as the registration.
// Each manager gets a Guard call of its own.
template<class M> static void Add(SceneType scope) {
    Guard("GameMain.RegisterManagers", [&] { GameManager->RegisterManager(scope, M::Instance()); });
}

// When adding a manager, place it after those it relies on. They are then awake before it, and
// still loaded while it unloads.
void GameMain::RegisterManagers() {
    // In map tool mode, nothing in this table is registered.
    if (GameManager->IsMapToolMode()) return;
    using enum SceneType;
    // Input is updated first, so the managers below run after it in the same frame.
    Add<InputManager>(All);
    Add<WorldEventManager>(All);
    // SampleServers updates this manager and AssetChangesetManager itself in a sample game, in the
    // same relative order as here.
    Add<NetworkManager>(All);
    Add<SysJobManager>(All);
    Add<JobManager>(All);
    // Scope and position are independent: this manager is limited to the town, but still comes
    // before DataManager, which is active everywhere.
    Add<TimerManager>(Town);
    // Has had its update by the time the UI and the world get theirs.
    Add<DataManager>(All);
    Add<ResourceManager>(All);
    Add<EventLogManager>(All);
    // Awake before the managers of buildings, farms and trees below, and unloaded after them.
    Add<GridSystem>(Town);
    Add<SkyManager>(Town);
    Add<UIJobManager>(All);
    Add<WidgetManager>(All);
    Add<UIManager>(All);
    Add<SoundManager>(All);
    Add<AssetChangesetManager>(Town);
    Add<TriggerManager>(Town);
    Add<DialogManager>(Town);
    Add<PerceptionManager>(Town);
    Add<QuestManager>(Town);
    Add<CutsceneManager>(Town);
    Add<PropFXManager>(Town);
    // From here to FacilityManager, the scope is Outdoor.
    Add<SiteManager>(Outdoor);
    Add<ShellfishManager>(Outdoor);
    Add<BuildingManager>(Outdoor);
    Add<FarmManager>(Outdoor);
    // Precedes LivestockManager, so the ranches wake before the animals and unload after them.
    Add<RanchManager>(Outdoor);
    Add<FactoryManager>(Outdoor);
    Add<FieldDecoManager>(Outdoor);
    Add<FloorTileManager>(Outdoor);
    Add<AnimalManager>(Outdoor);
    Add<LivestockManager>(Outdoor);
    Add<FishManager>(Outdoor);
    Add<WildFishManager>(Outdoor);
    // The tree actions find the tapped tree through this manager.
    Add<TreeManager>(Outdoor);
    Add<LetterManager>(Outdoor);
    Add<PackageManager>(Outdoor);
    Add<PosyManager>(Outdoor);
    Add<SpecialtyMakerManager>(Outdoor);
    Add<NamePlateManager>(Outdoor);
    Add<FacilityManager>(Outdoor);
    // The interior wakes before its furniture and unloads after it.
    Add<InteriorManager>(Indoor);
    Add<FurnitureManager>(Indoor);
    Add<AquaFishManager>(Indoor);
    // The characters follow both the outdoor and the indoor managers, so they wake when the place
    // around them has its managers, and unload before those do.
    Add<AvatarManager>(Town);
    Add<NPCManager>(Town);
    Add<AgentManager>(Town);
    Add<CreatureManager>(Town);
    Add<DailyGiftManager>(Town);
    Add<TipIconManager>(Town);
    // Outdoor again, but placed here, so it is updated after the characters. Moving it up to the
    // other outdoor managers would change that.
    Add<FlowerManager>(Outdoor);
    Add<TreasureBoxManager>(Outdoor);
    // Being last, it is updated last and unloaded first.
    Add<LemurGameManager>(Town);
}
