#pragma once
#include "platform/NumberText.h"
#include "platform/References.h"

class DialogueGraph;
class DialogueNode;
class Object;
class QuestBase;
class QuestPhaseBase;
class RecipeList;
class SkillBase;
class TooltipController;
class TraitBase;
class TutorialObject;

// Every text that the player sees comes from here, in the selected language. Keys are made from the English text or from what
// the text belongs to; where a language lacks one, the English of the caller stands in. Nothing here ever fails.
namespace LocalizationHelper {

// A blank translation counts as missing. With inserts the text is composed ("{x}" stands for "{0}"); where a translation's
// placeholders don't fit, the fallback is composed instead, and the log names the entry.
std::string GetLocalizedStringOrFallback(std::string_view tableName, std::string_view key, const std::string& fallback, const std::vector<Insert>& inserts = {});

// What windows say: found by the English text, or by a key of its own where that is long or has two meanings.
std::string Say(const std::string& english);
std::string Say(std::string_view key, const std::string& english, const std::vector<Insert>& inserts = {});

// "Hero's  Sword (II)" becomes "Hero_s_Sword_II". No text at all becomes "Unnamed".
std::string SanitizeKeyPart(std::string_view value);
std::string GetGameObjectPath(Handle<Object> object);                           // "Canvas/Panel/Button"

// ---- By the English text itself
std::string GetItemInfo(const std::string& englishText, std::string_view tableName);
std::string GetItemInfoPart(const std::string& englishText, std::string_view tableName);
std::string GetItemNotes(const std::string& englishText, std::string_view tableName);
std::string GetSkillsInfo(const std::string& englishText, std::string_view tableName);
std::string GetPlaques(const std::string& englishText, std::string_view tableName);
std::string GetLoreNotes(const std::string& englishText, std::string_view tableName);
std::string GetAchievementsInfo(const std::string& englishText, std::string_view tableName);
std::string GetKeyword(const std::string& englishKeyword, std::string_view tableName);
std::string GetPopUp(const std::string& englishText, std::string_view tableName);
std::string GetEntityNames(const std::string& englishText, std::string_view tableName);
std::string GetPopUpMessage(const std::string& key, const std::string& fallback, const std::vector<Insert>& inserts = {});

// ---- By what it belongs to; empty where that is missing or has no name
enum class SkillTextType { Text, Description, Detail, School };
enum class TraitTextType { DisplayName, Info, Detail };
enum class QuestTextType { Name, Description };
enum class QuestPhaseTextType { Name, Description, Details };
std::string GetSkillInfo(const Ref<SkillBase>& skill, SkillTextType textType, std::string_view tableName);
std::string GetSkillName(std::string_view skillName, const std::string& english);                   // where its record is not at hand
std::string GetTraitInfo(const Ref<TraitBase>& trait, TraitTextType textType, std::string_view tableName);
std::string GetQuestInfo(const Ref<QuestBase>& quest, QuestTextType textType, std::string_view tableName);
std::string GetQuestPhaseInfo(const Ref<QuestBase>& quest, const Ref<QuestPhaseBase>& phase, QuestPhaseTextType textType, std::string_view tableName);
std::string GetDialogueLine(const Ref<DialogueGraph>& graph, const Ref<DialogueNode>& node, int lineIndex, std::string_view tableName, const std::string& sourceText);
std::string GetTutorialLine(Handle<TutorialObject> tutorial, const std::string& sourceText, const std::string& textType, std::string_view tableName);
std::string GetTooltip(Handle<TooltipController> tooltip, std::string_view tableName);
std::string GetChatter(const std::string& sceneName, const std::string& objectName, const std::string& speakerName, int lineIndex, const std::string& sourceText);
std::string GetSellItemStatement(const std::string& key, const std::string& fallback);

// ---- Put together from several
std::string GetComplexItemName(const std::string& englishText, std::string_view tableName);        // "Superior Fine Sword of Fire"
std::string GetSellType(const std::string& sellType);                                               // "Staff": "Staves"
std::string GetSellTypeList(const std::vector<std::string>& sellTypes);                             // "Swords, Axes, and Bows"
std::string GetSellQuestion(const std::string& itemStatement, bool excludeMagical, bool vendorOnly);
std::string GetLocalizedTime(const std::string& key, int days, int hours, int minutes, int seconds);
std::string GetRecipeName(const Ref<RecipeList>& recipe);
std::string GetMagicWord(const std::string& englishWord);                                           // syllable by syllable, in the order tried
inline constexpr std::string_view magicWordPrefixes[] = {"Car", "Mar", "Shar", "Lar", "San", "Pen", "Pel", "So", "Ru", "War", "Adon", "Mal", "Padra", "Agmo", "Acro",
                                                         "Shor", "Bel", "Shol", "Yok"};
inline constexpr std::string_view magicWordSuffixes[] = {"donis", "maroc", "turin", "eleban", "obun", "tyris", "rashac", "rial", "zenega", "calle", "addonis", "maraan",
                                                         "assil", "abac", "shyras", "mondus", "loc", "quas", "tukar", "aresh"};
std::string NormalizeMagicWord(const std::string& word);
bool MatchesMagicWord(const std::string& typedWord, const std::string& englishWord);

// ---- The player's language
void CheckLocalization();                                                       // selects the one of the last time

// Nobody asks for these.
std::string GetMQueue(const std::string& englishText, std::string_view tableName);
std::string GetLocaleCodeFromSteam(const std::string& steamLanguage);           // of a shop's language name
void TestAllLocalizationTables();                                               // tells the log which tables load

} // namespace LocalizationHelper
