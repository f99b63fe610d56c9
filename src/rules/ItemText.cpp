/*
 * Checks item texts against the content and returns a message about the first that matches
 * nothing.
 */
#include "rules/ItemText.h"
#include "platform/Content.h"

std::string ItemText::ProblemIn(const List<std::string>& texts) {
    if (texts) for (const std::string& text : texts) {
        const ItemText item(text);
        if (text.empty() || ReadWhole(item.Folder())) continue;             // a group of folders, by its number
        const bool isAnyOfAKind = item.IsRandom() || item.Template() == "*";          // the latter in recipes
        // For a random item it is enough that its folder holds some template.
        if (isAnyOfAKind ? Content::Paths("templates", "Prefabs/Items/" + item.Folder()).empty() : !Content::HasTemplate(item.Path()))
            return "there is no item " + text;
    }
    return {};
}
