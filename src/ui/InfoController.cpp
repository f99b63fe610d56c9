/*
 * Keeps the info pages in the saved progress and draws one of them as rows of picture, frame and
 * text. A new page is stored in English and then opened by its index; leafing opens the neighbour
 * of the index kept in infoTipNum, so all drawing goes through OpenFromMemory. Translations are
 * looked up at each drawing and are not stored with the page.
 */
#include "ui/InfoController.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "text/LocalizationHelper.h"
#include "ui/InfoBase.h"

DESCRIBE(InfoController, CycleLeft, CycleRight);

bool InfoController::IsEmpty() const { return Progress().infoBases.IsEmpty(); }

void InfoController::CreateInfoBoxes(const List<std::string>& spritePaths, const List<bool>& framed, const List<std::string>& texts) {
    const List<Ref<InfoBase>>& pages = Progress().infoBases;
    // Two pages count as the same when their first texts are equal; pictures and later rows are
    // not compared. A page without texts matches none and is added each time.
    for (int i = 0; i < pages.Count(); ++i) if (!texts.IsEmpty() && !pages[i]->strings.IsEmpty() && pages[i]->strings[0] == texts[0]) return OpenFromMemory(i);
    const Ref<InfoBase> page = New<InfoBase>();
    page->pathOfSprites = spritePaths.Copy();
    page->bools = framed.Copy();
    page->strings = texts.Copy();
    pages.Add(page);
    OpenFromMemory(pages.Count() - 1);
}

// "Interface/moon_2" is the third frame of that sheet; a sheet of a single picture shows that.
static Ref<Sprite> PictureAt(const std::string& path) {
    const std::size_t line = path.rfind('_');
    if (line == path.npos) return nullptr;
    const List<Ref<Sprite>> frames = SpritesOf(path.substr(0, line));
    // With several frames, an ending that is no number becomes -1 and so gives no picture.
    const int frame = frames.Count() < 2 ? 0 : ReadWhole(path.substr(line + 1)).value_or(-1);
    return frame >= 0 && frame < frames.Count() ? frames[frame] : nullptr;
}

// Translators know a page by its number: that of the English text with which it begins, "Info_12_0".
static std::string KeyOf(const InfoBase& page) {
    const Locales::Locale* english = Locales::Find("en");
    const Locales::Table* table = english ? Locales::LoadTable("UI_Main", *english) : nullptr;
    if (table && page.strings && !page.strings.IsEmpty())
        for (const auto& [key, text] : *table)
            if (key.starts_with("Info_") && key.ends_with("_0") && text == page.strings[0]) return key.substr(0, key.size() - 1);
    // Without a key, OpenFromMemory shows the stored English.
    return "";
}

void InfoController::OpenFromMemory(int openIndex) {
    const List<Ref<InfoBase>>& pages = Progress().infoBases;
    infoHolder->DestroyChildren();
    if (pages.IsEmpty()) return;
    // Leafing past an end draws the same page again: of 3 pages, index 3 becomes 2.
    const int number = Progress().infoTipNum = Clamp(openIndex, 0, pages.Count() - 1);
    const InfoBase& page = *pages[number];
    const std::string key = KeyOf(page);
    // The shorter of the two lists sets the number of rows; a row beyond the end of bools has no
    // frame.
    for (int i = 0; i < std::min(page.pathOfSprites.Count(), page.strings.Count()); ++i) {
        const Handle<Object> row = infoTemplate->Copy(infoHolder);
        const Handle<Image> picture = row->Child("Picture")->Get<Image>();
        picture->sprite = PictureAt(page.pathOfSprites[i]);
        picture->SetEnabled(bool(picture->sprite));
        row->Child("Frame")->SetActive(i < page.bools.Count() && page.bools[i]);
        // KeyOf has cut the last 0 from "Info_12_0", so row 2 asks for "Info_12_2".
        row->Child("Text")->Get<TextGraphic>()->text = key.empty() ? page.strings[i] : LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key + NumberText(i), page.strings[i]);
        row->SetActive(true);
    }
    pageNumber->text = NumberText(number + 1) + " / " + NumberText(pages.Count());
}

void InfoController::CycleLeft() { OpenFromMemory(Progress().infoTipNum - 1); }
void InfoController::CycleRight() { OpenFromMemory(Progress().infoTipNum + 1); }
