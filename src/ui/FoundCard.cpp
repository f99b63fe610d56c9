/*
 * Fills the card with an item's picture, name, material and description. The words come from
 * ItemCardText, worked out for the hero on show, and the picture from PictureOf, which needs a
 * thing with an ItemHolder. The card is reused, so Describe sets the texts anew and turns it on
 * last.
 */
#include "ui/FoundCard.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Content.h"
#include "platform/Label.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "text/LocalizationHelper.h"
#include "ui/Bag.h"
#include "ui/ItemCardText.h"
#include "ui/UIState.h"

DESCRIBE(FoundCard);

// A natural weapon first tries a picture named by its prefabName up to the first hyphen: "Claw-2"
// gives "Claw", and a name without one is used whole. If none is found, the icon of the weapon or
// shield follows, then the thing's own sprite.
Ref<Sprite> Things::PictureOf(const Object& thing) {
    // In the world nothing is seen in bare hands.
    if (const ItemBase& item = *thing.Get<ItemHolder>()->itemBase; item.charNaturalWeapon)
        if (const Ref<Sprite> grown = Content::Load<Sprite>("Items/" + item.prefabName.substr(0, item.prefabName.find('-')))) return grown;
    const Handle<WeaponController> weapon = thing.Get<WeaponController>();
    const Handle<ShieldController> shield = thing.Get<ShieldController>();
    const Ref<Sprite> icon = weapon ? weapon->myDefaultIcon : shield ? shield->myDefaultIcon : nullptr;
    return icon ? icon : thing.Get<SpriteRenderer>()->sprite;
}

void FoundCard::Describe(const Object& thing, bool isCompared, const std::string& obstacle) {
    const Ref<ItemBase> item = thing.Get<ItemHolder>()->itemBase;
    const Handle<EntityStats> chosen = Shown().characterStats;
    // With no hero on show the first of the party stands in, so the party must not be empty.
    const EntityStats& hero = chosen ? *chosen : *Party().allCharacterStats[0];
    const ItemCardText words = ItemCardText::Of(thing, hero, isCompared);
    icon->sprite = Things::PictureOf(thing);
    icon->object.SetLocalScale({item->imageScale, item->imageScale, 1});
    nameText->text = words.Name();
    materialText->text = LocalizationHelper::GetItemInfo(NameOf(item->m_MaterialType), "ItemInfo_Main");
    const List<Color>& colors = Variables().materialColor;
    // A material beyond the end of the list leaves the colour as it was.
    if (int(item->m_MaterialType) < colors.Count()) materialText->color = colors[int(item->m_MaterialType)];
    const std::string unread = Bag::InsteadOfText(*item), facts = unread.empty() ? words.Write() : unread;
    // Cuts the empty lines at the top. If there is nothing but line breaks, the search finds no
    // place, and the size as upper limit makes the text empty instead of failing.
    text->text = facts.substr(std::min(facts.find_first_not_of('\n'), facts.size()));
    if (!obstacle.empty()) text->text += "\n\n<color=#FF0000>" + obstacle + "</color>";
    if (const Handle<ScrollView> view = text->object.GetInParents<ScrollView>()) view->SetVerticalPosition(1);
    object.SetActive(true);
}
