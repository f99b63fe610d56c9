/*
 * Finds a portrait by the name of the figure's sprite, anew only when that sprite changes, and
 * shows it instead of the figure. Without a portrait the figure stays visible.
 */
#include "ui/Bust.h"
#include "platform/Content.h"
#include "platform/Graphic.h"

DESCRIBE(Bust);

// "Reziri_atlas_1_0" has the face "Reziri"; whoever looks otherwise, as in "Reziri_atlas_2_0", has "Reziri_2".
static Ref<Sprite> FaceOf(const std::string& figure) {
    constexpr std::string_view sheet = "_atlas_";
    const std::size_t at = figure.find(sheet);
    if (at == std::string::npos) return nullptr;
    const std::string look = figure.substr(at + sheet.size(), 1), face = "Portraits/" + figure.substr(0, at) + (look == "1" ? "" : "_" + look);
    return Content::FileOf("sprites", face, ".png") ? Content::Load<Sprite>(face) : nullptr;
}

void Bust::AfterUpdate() {
    Image& face = *Get<Image>();
    if (shown_ != figure->sprite) {
        shown_ = figure->sprite;
        face.sprite = shown_ ? FaceOf(shown_->name) : nullptr;
    }
    // Hidden by its alpha only: the next line still asks whether the figure is enabled.
    figure->tint.a = face.sprite ? 0 : 1;
    face.SetEnabled(face.sprite && figure->IsEnabled());
}
