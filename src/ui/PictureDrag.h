#pragma once
#include "platform/Component.h"

class Image;

// Pictures that change places when one is dragged onto another.
class PictureDrag : public Component {
    DESCRIBED(PictureDrag)
    FIELD(List<Handle<Image>>, pictures, newList);

    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void Disabled() override;

protected:
    virtual bool MayDrag(int place) const = 0;
    virtual void Exchange(int from, int to) = 0;
    int PlaceOf(const Handle<Object>& picture) const;           // -1: none of them

private:
    int PlaceAt(Vec2 point) const;
    int from_ = -1;
    Handle<Object> copy_;                           // follows the pointer
};
