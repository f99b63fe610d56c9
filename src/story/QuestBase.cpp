/*
 * Checks authored quests and their steps for mistakes in the content. Each Problem() returns the
 * first mistake it finds as a sentence that begins with the name of the quest or step, or an empty
 * string if it finds none. Both start with the same check of the rewards, and look names up among
 * the templates.
 */
#include "story/QuestBase.h"
#include "core/Parts.h"
#include "platform/Content.h"
#include "rules/ItemText.h"

DESCRIBE(QuestPhaseBase);
DESCRIBE(QuestBase);

static std::string ProblemIn(const List<std::string>& rewards) {
    if (rewards) for (const std::string& reward : rewards) {
        if (ItemText(reward).IsRandom()) return "a reward is a certain thing, and not " + reward;
        // In "folder/template/material/2" the fourth word, words[3], is the count. With three
        // words or fewer there is no count to check.
        if (const auto words = Parts(reward); words.size() > 3 && !ReadWhole(words[3])) return "the fourth word of a reward is a number: " + reward;
    }
    return ItemText::ProblemIn(rewards);
}

// A talk or the story ends the others.
static bool IsWatched(std::string_view way) {
    static constexpr std::string_view ways[] = {"Kill", "Acquire", "ClearArea", "Give", "Gather", "Light", "Confirm"};
    return std::ranges::find(ways, way) != std::end(ways);
}

std::string QuestPhaseBase::Problem(const Object*) const {
    const auto about = [&](const std::string& problem) { return phaseName + ": " + problem; };
    if (const std::string problem = ProblemIn(itemRewards); !problem.empty()) return about(problem);
    if ((solveMethod == "Kill" || solveMethod == "Confirm") && entitiesToTarget)
        for (const std::string& target : entitiesToTarget) if (!Content::HasTemplate("Prefabs/Monsters/" + target)) return about("there is no monster " + target);
    if (solveMethod == "Give" && entitiesToTarget) for (const std::string& target : entitiesToTarget)
        if (!Content::HasTemplate("Prefabs/Townsfolk/" + target) && !Content::HasTemplate("Prefabs/Characters/" + target)) return about("there is nobody called " + target);
    // Quests::Watch adds a QuestListener only to steps with needsListener, so without the flag
    // such a step would have no watcher.
    if (IsWatched(solveMethod)) return needsListener ? "" : about("nobody watches for its end: it needsListener");
    return solveMethod.empty() || solveMethod == "Talk" ? "" : about("no step is solved by the word " + solveMethod);
}

// Whoever gives a quest has a face beside it in the journal: a hero's, or that of somebody in a town.
std::string QuestBase::Problem(const Object*) const {
    if (const std::string problem = ProblemIn(itemRewards); !problem.empty()) return questName + ": " + problem;
    // A step is hidden by default, so the content has to say otherwise for the first one. A quest
    // without steps passes.
    if (!phases.IsEmpty() && (!phases[0]->known || phases[0]->hidden)) return questName + ": its first step is not \"known\": true, \"hidden\": false, and the journal shows none";
    // The hyphen decides the folder: "A-B" is looked for among the Townsfolk, "A" among the
    // Characters.
    const std::string giver = (questGiver.find('-') == questGiver.npos ? "Prefabs/Characters/" : "Prefabs/Townsfolk/") + questGiver;
    return questGiver.empty() || Content::HasTemplate(giver) ? "" : questName + ": the journal looks for its giver's face in templates/" + giver + ".json, which is not there";
}
