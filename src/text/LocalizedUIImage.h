#pragma once
#include "platform/Component.h"

class Image;
class Sprite;

class LocaleImage : public Record {
    DESCRIBED(LocaleImage)
    FIELD(std::string, localeCode);                 // exactly: "zh" does not serve "zh-TW"
    FIELD(Ref<Sprite>, sprite);
};

// A picture with lettering in it: each language may have its own.
class LocalizedUIImage : public Component {
    DESCRIBED(LocalizedUIImage)
    FIELD(Handle<Image>, targetImage);              // none: the image of this object
    FIELD(Ref<Sprite>, defaultSprite);              // none: the one the image has
    FIELD(List<Ref<LocaleImage>>, localeImages, newList);

    void RefreshImage();

    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    int listener_ = 0;
};
