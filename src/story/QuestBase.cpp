#include "story/QuestBase.h"
#include "core/Parts.h"
#include "platform/Content.h"
#include "rules/ItemText.h"

DESCRIBE(QuestPhaseBase);
DESCRIBE(QuestBase);

std::string QuestPhaseBase::Problem(const Object*) const {
    const auto about = [&](const std::string& problem) { return phaseName + ": " + problem; };
    if (const std::string problem = ItemText::ProblemIn(itemRewards); !problem.empty()) return about(problem);
    if ((solveMethod == "Kill" || solveMethod == "Confirm") && entitiesToTarget)
        for (const std::string& target : entitiesToTarget) if (!Content::HasTemplate("Prefabs/Monsters/" + target)) return about("there is no monster " + target);
    return {};
}

// Whoever gives a quest has a face beside it in the journal: a hero's, or that of somebody in a town.
std::string QuestBase::Problem(const Object*) const {
    if (const std::string problem = ItemText::ProblemIn(itemRewards); !problem.empty()) return questName + ": " + problem;
    const char* folder = questGiver.find('-') == questGiver.npos ? "Prefabs/Characters/" : "Prefabs/Townsfolk/";
    return questGiver.empty() || Content::HasTemplate(folder + questGiver) ? "" : questName + ": nobody in " + folder + " is called " + questGiver;
}
