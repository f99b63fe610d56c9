/*
 * Shows the selected language's own picture, or the default one, and follows language changes
 * while enabled.
 */
#include "text/LocalizedUIImage.h"
#include "platform/Graphic.h"
#include "platform/Locales.h"
#include "platform/Unicode.h"

DESCRIBE(LocaleImage);
DESCRIBE(LocalizedUIImage, RefreshImage);

void LocalizedUIImage::Created() {
    if (!targetImage) targetImage = object.Get<Image>();
    // Must be taken before the first RefreshImage, which overwrites the image's sprite.
    if (targetImage && !defaultSprite) defaultSprite = targetImage->sprite;
}

void LocalizedUIImage::Enabled() {
    listener_ = Locales::OnSelected([this](const Locales::Locale&) { RefreshImage(); });
    RefreshImage();
}

void LocalizedUIImage::Disabled() { Locales::RemoveListener(listener_); }

void LocalizedUIImage::RefreshImage() {
    if (!targetImage) return;
    Ref<Sprite> sprite = defaultSprite;
    for (const Ref<LocaleImage>& own : localeImages) {
        // An entry without a sprite is passed over, so a later one for the same language can still
        // serve.
        if (!own->sprite || !Unicode::AreSame(own->localeCode, Locales::Selected().code)) continue;
        sprite = own->sprite;
        break;
    }
    targetImage->sprite = sprite;
}
