/*
 * Prepares the shared state: the constructor supplies the variables of a new game, and Created
 * fills the masks and tile names. Created copies the player and camera from Tracker, so both must
 * be set there before it runs.
 */
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "platform/Log.h"
#include "platform/Tilemap.h"

DESCRIBE(DirectoryArray);

GameVariables::GameVariables() : myVariables(New<VariableBase>()) {}

void GameVariables::Created() {
    // Gates are in both grounded masks and in neither flying one; MinorObstructions hinder only
    // walking.
    groundedMoveMask = Layers::Named({"Obstructions", "Ceiling", "MinorObstructions", "Gates", "TransparentFX"});
    flyingMoveMask = Layers::Named({"Obstructions", "Ceiling", "TransparentFX"});
    groundedAttackMask = Layers::Named({"Obstructions", "Ceiling", "Gates"});
    flyingAttackMask = Layers::Named({"Obstructions", "Ceiling"});
    campfireMask = Layers::Named({"Ceiling", "TransparentFX"});
    fogMask = Layers::Named({"Fog"});
    player = Tracker::ST->player;
    mainCamera = Tracker::ST->camera;
    GenerateSurfaceNames();
}

// A tile that is painted ten times is named ten times: the lists are only ever asked whether they hold a name.
void GameVariables::GenerateSurfaceNames() {
    // The order must match surfaceNameGenerators, which needs a map for each entry: index 2 fills
    // gritTileNames from the third map.
    const List<std::string>* const surfaces[] = {&dirtTileNames, &grassTileNames, &gritTileNames, &woodTileNames, &stoneTileNames, &waterTileNames, &pathTileNames, &carpetTileNames};
    for (int i = 0; i < std::ssize(surfaces); ++i) {
        const Tilemap& painted = *surfaceNameGenerators[i];
        const Tilemap::CellBox cells = painted.Cells();
        const std::vector<Ref<Tile>> tiles = painted.TilesIn(cells);
        // Tiles lie row by row: in a box 10 wide, x 3 and y 2 give index 23. Unpainted cells are
        // skipped.
        for (int x = 0; x < cells.width; ++x)
            for (int y = 0; y < cells.height; ++y)
                if (const Ref<Tile>& tile = tiles[std::size_t(x + y * cells.width)]) surfaces[i]->Add(tile->name);
    }
}

void GameVariables::SetBoolFalse(const std::string& boolToSet) {
    // An unknown name changes nothing and leaves a warning.
    if (bool* flag = FieldOf<bool>(*this, boolToSet)) *flag = false;
    else Log::Warning("There is no flag \"", boolToSet, "\" to clear.");
}
