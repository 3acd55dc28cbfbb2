/*
 * Builds a computer opponent's set-up from a recipe: strategies and scriptable tasks each become
 * records made from the recipe's own record, in the recipe's order.
 */
#include "sim/players/EncounterSetup.h"

#include "schema/design_generated.h"

namespace QvSim
{

EncounterSetup::AISetup::AISetup(const Data::Record<Data::AiRecipeData>& recipe, std::string recipeId)
    : RecipeId(std::move(recipeId))
{
    for (const Data::AIStrategyData* strategy : Data::Each(recipe->AiStrategies()))
        Strategies.push_back(Data::PartOf(recipe, strategy));
    for (const Data::AIScriptableTask* task : Data::Each(recipe->AIScriptableTask()))
        ScriptableTasks.push_back(Data::PartOf(recipe, task));
}

} // namespace QvSim
