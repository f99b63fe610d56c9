/*
 * Turns an English text, or the thing it belongs to, into a table key and fetches the translation
 * stored under that key. The getters differ in how they build the key and in what they give for
 * missing input; then they hand key and English to GetLocalizedStringOrFallback, which chooses
 * between the two and fills in the inserts. SanitizeKeyPart makes names fit for keys. The tables
 * hold the finished keys, so a change to a prefix, a separator or the order of parts cuts existing
 * translations off, and the English shows instead.
 */
#include "text/LocalizationHelper.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "platform/Locales.h"
#include "platform/Log.h"
#include "platform/Object.h"
#include "platform/Unicode.h"
#include "story/DialogueGraph.h"
#include "story/DialogueNode.h"
#include "story/QuestBase.h"
#include "tutorial/TutorialObject.h"
#include "ui/TooltipController.h"

static bool IsBlank(std::string_view text) { return Unicode::Trimmed(text).empty(); }

static std::string WithFirstInsert(std::string text) {
    // Both marks are three characters long, so the search can go on from the same place. Each
    // "{x}" becomes the same first insert: "{x} of {x}" turns into "{0} of {0}".
    for (std::size_t at = text.find("{x}"); at != text.npos; at = text.find("{x}", at)) text.replace(at, 3, "{0}");
    return text;
}

std::string LocalizationHelper::GetLocalizedStringOrFallback(std::string_view tableName, std::string_view key, const std::string& fallback, const std::vector<Insert>& inserts) {
    std::optional<std::string> translated;
    // Without a table or a key there is no lookup, and the fallback is used. GetSkillInfo relies
    // on this for skills without a school.
    if (!tableName.empty() && !key.empty()) translated = Locales::Entry(tableName, key);
    if (translated && IsBlank(*translated)) translated.reset();
    // Without inserts nothing is composed, so braces in the text come back as they are.
    if (inserts.empty()) return translated.value_or(fallback);

    const Composed composed = Compose(WithFirstInsert(translated.value_or(fallback)), inserts);
    if (composed) return composed.text;
    Log::Warning("[LocalizationHelper] Format failed for ", tableName, " / ", key, ": ", composed.mistake);
    // Only worth trying if a translation failed; otherwise the text that just failed was the
    // fallback itself. If the English doesn't fit the inserts either, it is returned with its
    // placeholders still in it.
    if (translated) if (const Composed english = Compose(WithFirstInsert(fallback), inserts)) return english.text;
    return fallback;
}

std::string LocalizationHelper::Say(const std::string& english) { return GetLocalizedStringOrFallback("UI_Main", english, english); }
std::string LocalizationHelper::Say(std::string_view key, const std::string& english, const std::vector<Insert>& inserts) {
    return GetLocalizedStringOrFallback("UI_Main", key, english, inserts);
}

// Gives a key part of letters and digits, with "_" between them. A value made up of signs alone
// gives an empty string, since "Unnamed" is only for an empty value.
std::string LocalizationHelper::SanitizeKeyPart(std::string_view value) {
    if (value.empty()) return "Unnamed";
    std::string key;
    bool isGap = false;                     // one "_" for each run of signs, none at the ends
    for (char32_t c : Unicode::Characters(value)) {
        if (!Unicode::IsLetterOrDigit(c)) { isGap = true; continue; }
        // The "_" is written only once another letter follows. In "(A) b!" the "(" comes before
        // any letter and the "!" after the last one, so both vanish and the result is "A_b".
        if (isGap && !key.empty()) key += '_';
        isGap = false;
        Unicode::Append(key, c);
    }
    return key;
}

std::string LocalizationHelper::GetGameObjectPath(Handle<Object> object) {
    if (!object) return "";
    std::string path = object->name;
    // Walks up from the object to the root and puts each parent's name in front.
    for (Handle<Object> parent = object->Parent(); parent; parent = parent->Parent()) path = parent->name + "/" + path;
    return path;
}

// ---- By the English text itself

static std::string ByText(std::string_view table, std::string_view prefix, const std::string& english) {
    // An empty text must return early, as SanitizeKeyPart would turn it into "Unnamed" and the
    // lookup could find an entry for it.
    return english.empty() ? english : LocalizationHelper::GetLocalizedStringOrFallback(table, std::string(prefix) + LocalizationHelper::SanitizeKeyPart(english), english);
}
// The unchanged text is the key, signs and spaces included, so correcting even a comma in the
// English calls for a new key in the table.
static std::string ByWholeText(std::string_view table, const std::string& english) {
    return english.empty() ? english : LocalizationHelper::GetLocalizedStringOrFallback(table, english, english);
}

std::string LocalizationHelper::GetItemInfo(const std::string& english, std::string_view table) { return ByText(table, "ItemInfo_", english); }
// A part made of spaces alone becomes empty here, while GetItemInfo would look it up and could
// give the spaces back.
std::string LocalizationHelper::GetItemInfoPart(const std::string& english, std::string_view table) { return IsBlank(english) ? "" : ByText(table, "ItemInfo_", english); }
std::string LocalizationHelper::GetItemNotes(const std::string& english, std::string_view table) { return ByText(table, "ItemNotes_", english); }
std::string LocalizationHelper::GetSkillsInfo(const std::string& english, std::string_view table) { return ByText(table, "Skills_", english); }
std::string LocalizationHelper::GetPlaques(const std::string& english, std::string_view table) { return ByText(table, "", english); }
std::string LocalizationHelper::GetLoreNotes(const std::string& english, std::string_view table) { return ByText(table, "LoreNotes_Note_", english); }
std::string LocalizationHelper::GetAchievementsInfo(const std::string& english, std::string_view table) { return ByText(table, "", english); }
std::string LocalizationHelper::GetKeyword(const std::string& english, std::string_view table) { return ByText(table, "Keyword_", english); }
std::string LocalizationHelper::GetPopUp(const std::string& english, std::string_view table) { return ByWholeText(table, english); }
std::string LocalizationHelper::GetEntityNames(const std::string& english, std::string_view table) { return ByWholeText(table, english); }
std::string LocalizationHelper::GetMQueue(const std::string& english, std::string_view table) { return ByWholeText(table, english); }

// Here "{x}" stays as it is.
std::string LocalizationHelper::GetPopUpMessage(const std::string& key, const std::string& fallback, const std::vector<Insert>& inserts) {
    // Fetched without the inserts on purpose: passing them on would turn "{x}" into "{0}". That is
    // why composing, the warning and the second try with the English are repeated below.
    const std::string text = GetLocalizedStringOrFallback("PopUps_Main", key, fallback);
    if (inserts.empty()) return text;
    const Composed composed = Compose(text, inserts);
    if (composed) return composed.text;
    Log::Warning("[LocalizationHelper] Popup formatting failed for ", key, ": ", composed.mistake);
    const Composed english = Compose(fallback, inserts);
    return english ? english.text : fallback;
}

// ---- By what it belongs to

std::string LocalizationHelper::GetSkillInfo(const Ref<SkillBase>& skill, SkillTextType textType, std::string_view table) {
    // The name is part of the key, so a skill without one gives nothing, even when its school is
    // asked for.
    if (!skill || IsBlank(skill->skillName)) return "";
    const Ref<SpellBase> spell = As<SpellBase>(skill);
    if (textType == SkillTextType::School) {
        // The name of the school is both key and fallback. Anything but a spell has an empty one
        // and so gets an empty text.
        const std::string school = spell ? NameOf(spell->m_MagicType) : "";
        return GetLocalizedStringOrFallback(table, school, school);
    }
    // The kind is part of the key: a spell called "Fire Bolt" gets "Skills_Spell_Fire_Bolt_" and
    // then the name of the text type. Moving a skill to another of these classes therefore changes
    // its keys.
    const char* kind = spell ? "Spell" : As<AbilityBase>(skill) ? "Ability" : "Skill";
    const std::string& english = textType == SkillTextType::Text ? skill->skill_Text : textType == SkillTextType::Description ? skill->skill_Description : skill->skill_Detail;
    return GetLocalizedStringOrFallback(table, "Skills_" + std::string(kind) + "_" + SanitizeKeyPart(skill->skillName) + "_" + NameOf(textType), english);
}

std::string LocalizationHelper::GetSkillName(std::string_view skillName, const std::string& english) {
    // The same key that GetSkillInfo makes for the Text of a skill that is neither a spell nor an
    // ability.
    return GetLocalizedStringOrFallback("Skills_Main", "Skills_Skill_" + SanitizeKeyPart(skillName) + "_Text", english);
}

std::string LocalizationHelper::GetTraitInfo(const Ref<TraitBase>& trait, TraitTextType textType, std::string_view table) {
    if (!trait) return "";
    // The first name that isn't blank makes the key, so a new displayName leaves the keys alone as
    // long as one of the other two is set. The loop returns at that name; only a trait with three
    // blank names gets to the end.
    for (const std::string& name : {trait->actualName, trait->assignmentIdentifier, trait->displayName}) {
        if (IsBlank(name)) continue;
        const std::string& english = textType == TraitTextType::DisplayName ? trait->displayName : textType == TraitTextType::Info ? trait->traitInfo : trait->traitDetail;
        return GetLocalizedStringOrFallback(table, "Skills_Trait_" + SanitizeKeyPart(name) + "_" + NameOf(textType), english);
    }
    return "";
}

std::string LocalizationHelper::GetQuestInfo(const Ref<QuestBase>& quest, QuestTextType textType, std::string_view table) {
    if (!quest || IsBlank(quest->questName)) return "";
    // Both texts hang on questName: renaming a quest moves the key of its description too.
    return GetLocalizedStringOrFallback(table, "Quests_" + SanitizeKeyPart(quest->questName) + "_" + NameOf(textType), textType == QuestTextType::Name ? quest->questName : quest->description);
}

std::string LocalizationHelper::GetQuestPhaseInfo(const Ref<QuestBase>& quest, const Ref<QuestPhaseBase>& phase, QuestPhaseTextType textType, std::string_view table) {
    if (!quest || !phase || IsBlank(quest->questName) || IsBlank(phase->phaseName)) return "";
    const std::string& english = textType == QuestPhaseTextType::Name ? phase->phaseName : textType == QuestPhaseTextType::Description ? phase->description : phase->phaseDetails;
    // The quest's name comes first so that two quests can have phases of the same name. Phase
    // "Find it" of quest "Lost Ring" gets "Quests_Lost_Ring_Phase_Find_it_" and then the name of
    // the text type.
    return GetLocalizedStringOrFallback(table, "Quests_" + SanitizeKeyPart(quest->questName) + "_Phase_" + SanitizeKeyPart(phase->phaseName) + "_" + NameOf(textType), english);
}

std::string LocalizationHelper::GetDialogueLine(const Ref<DialogueGraph>& graph, const Ref<DialogueNode>& node, int lineIndex, std::string_view table, const std::string& sourceText) {
    // The index is checked even when sourceText is given and the line itself isn't read.
    if (!graph || !node || !node->whatIHaveToSay || lineIndex < 0 || lineIndex >= node->whatIHaveToSay.Count()) return "";
    // A key made from the text is shared by every line that says the same. The key below depends
    // on the position instead, so putting a line in front of others shifts their keys.
    if (!sourceText.empty()) return GetLocalizedStringOrFallback(table, SanitizeKeyPart(sourceText), sourceText);
    return GetLocalizedStringOrFallback(table, SanitizeKeyPart(graph->name) + "_" + SanitizeKeyPart(node->nodeName) + "_" + std::to_string(lineIndex), node->whatIHaveToSay[lineIndex]);
}

// The real name of the scene of kept objects never gets into a key.
static std::string SceneKey(const Object& object) { return LocalizationHelper::SanitizeKeyPart(object.IsKept() ? "menu_start" : object.SceneName()); }

std::string LocalizationHelper::GetTutorialLine(Handle<TutorialObject> tutorial, const std::string& sourceText, const std::string& textType, std::string_view table) {
    // Without a tutorial the source text comes back, not an empty one as in GetTooltip.
    if (!tutorial || sourceText.empty()) return sourceText;
    // Only the object's own name goes in, not its path: objects of one name in the same scene
    // share a key for each text type.
    return GetLocalizedStringOrFallback(table, SceneKey(tutorial->object) + "_" + SanitizeKeyPart(tutorial->object.name) + "_" + textType, sourceText);
}

std::string LocalizationHelper::GetTooltip(Handle<TooltipController> tooltip, std::string_view table) {
    if (!tooltip || tooltip->tooltipNote.empty()) return "";
    // Uses the whole path, whose slashes become "_": "Canvas/Panel/Button" gives
    // "Canvas_Panel_Button". Renaming or moving a parent changes the key.
    const std::string key = "Tooltip_" + SceneKey(tooltip->object) + "_" + SanitizeKeyPart(GetGameObjectPath(tooltip->object));
    Log::Line("Key: ", key);
    return GetLocalizedStringOrFallback(table, key, tooltip->tooltipNote);
}

std::string LocalizationHelper::GetChatter(const std::string& sceneName, const std::string& objectName, const std::string& speakerName, int lineIndex, const std::string& sourceText) {
    // An empty name becomes "Unnamed", so the key keeps its four parts. The index is neither
    // checked nor used for anything but the key.
    const std::string key = SanitizeKeyPart(sceneName) + "_" + SanitizeKeyPart(objectName) + "_" + SanitizeKeyPart(speakerName) + "_" + std::to_string(lineIndex);
    Log::Line("key: ", key);
    return GetLocalizedStringOrFallback("Chatter_Main", key, sourceText);
}

std::string LocalizationHelper::GetSellItemStatement(const std::string& key, const std::string& fallback) { return GetLocalizedStringOrFallback("UI_Main", key, fallback); }
