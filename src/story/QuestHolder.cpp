/*
 * Finds an authored quest by name straight from the quest template; without that template the
 * answer is null.
 */
#include "story/QuestHolder.h"
#include "core/ParserQuests.h"
#include "platform/Content.h"
#include "platform/Object.h"
#include "story/QuestBase.h"

DESCRIBE(QuestHolder);

Ref<QuestBase> QuestHolder::Catalogue(std::string_view questName) {
    const Handle<Object> all = Content::Template("Prefabs/Game/quests");
    return all ? Parser::GetQuest(all->Get<QuestHolder>()->myQuests, questName) : nullptr;
}
