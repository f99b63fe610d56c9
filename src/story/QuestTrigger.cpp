/*
 * Finishes a step of a held quest when the thing is pressed or its trigger fires. Both ways lead
 * to Complete(), which marks the step, uncovers it and has the quest checked.
 */
#include "story/QuestTrigger.h"
#include "core/ParserQuests.h"
#include "core/Services.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "world/SceneController.h"

DESCRIBE(QuestTrigger, LocationTrigger);

void QuestTrigger::OnMouseDown() {
    const Ref<QuestBase> quest = Quests::Held(questLink);
    if (enterExitTrigger && Scene().TakesClicks() && quest && !quest->completed) Complete();
}

void QuestTrigger::LocationTrigger() { if (locationalTrigger) Complete(); }

// The quest is looked up now: it may have been given after the place was entered.
void QuestTrigger::Complete() const {
    const Ref<QuestBase> quest = Quests::Held(questLink);
    if (!quest || quest->phases.IsEmpty()) return;
    const int place = Parser::GetQuestPhaseNum(quest->phases, phaseLink);
    quest->phases[place]->completed = true;
    // The step after it is uncovered too: at place 1 of 3, steps 1 and 2. The minimum stops at the
    // last step.
    for (int i = place; i < std::min(place + 2, quest->phases.Count()); ++i) quest->phases[i]->hidden = false;
    Parser::CheckQuestCompletion(*quest);
}
